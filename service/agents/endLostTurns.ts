import type { Database } from '../database/openDatabase.ts'
import type { Relay } from './relay/Relay.ts'
import { interruptTurn } from './turnEvents.ts'
import type { AgentTurn } from './turns.ts'

/** Milliseconds for which a computer may be away before its turns count as lost. */
const patience = 60_000

/** Ends the remote turns of computers that stay away. Otherwise people would wait for them for ever. */
export async function endLostTurns(
  { database, relay }: { database: Database; relay: Relay },
  now = Date.now(),
) {
  const running = await database
    .selectFrom('agentTurn')
    .selectAll()
    .where('endedAt', 'is', null)
    .where('isRemote', '=', 1)
    .execute()
  for (const turn of running) if (isLost(turn, relay, now)) await interruptTurn({ database, relay }, turn)
}

function isLost({ deviceId, createdAt, startedAt }: AgentTurn, relay: Relay, now: number): boolean {
  const { isOnline, since } = relay.presenceOf(deviceId)
  // A computer stops its remote turns when its connection ends, and may not have been able to report it.
  const isThere = isOnline && startedAt !== null && startedAt >= since
  return !isThere && now - Math.max(since, startedAt ?? createdAt) > patience
}
