import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import { unsendableNames } from '../../contracts/unsendableNames.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { sleep } from '../../platform/sleep.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'

/** Stores what an agent did in a turn. Members that no request can carry get a longer name, as in "constructor_". */
export const appendAgentEvents = (turnId: string, events: readonly AgentEvent[]) =>
  apiClient.agentRun.append.mutate({ turnId, events: JSON.parse(JSON.stringify(events), renameMembers) })

function renameMembers(_: string, value: unknown): unknown {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, member]) => [unsendableNames.has(name) ? `${name}_` : name, member]),
  )
}

/** Milliseconds before the second and the third attempt. */
const retryDelays = [80, 240]

/** For runs that somebody follows from afar, who could not see or stop what is not recorded. */
export async function appendSoon(turnId: string, events: readonly AgentEvent[]) {
  for (const delay of retryDelays) {
    try {
      return await appendAgentEvents(turnId, events)
    } catch {
      await sleep(delay)
    }
  }
  return appendAgentEvents(turnId, events)
}

/** What the service says when the same request may pass later. Without a code, it was not reached. */
const passing = new Set([undefined, 'UNAUTHORIZED', 'TOO_MANY_REQUESTS', 'TIMEOUT', 'SERVICE_UNAVAILABLE'])

/**
 * For runs at this computer: tries until the service can be reached, and leaves out what it refuses. Resolves to whether
 * it has stored all of them.
 */
export async function appendAtLast(turnId: string, events: readonly AgentEvent[]): Promise<boolean> {
  const isStored = await keepTrying(async () => {
    try {
      await appendAgentEvents(turnId, events)
      return true
    } catch (error) {
      if (passing.has(errorCode(error))) throw error
      return false
    }
  })
  if (isStored || events.length === 1) return isStored
  let areAllStored = true
  for (const event of events) areAllStored = (await appendAtLast(turnId, [event])) && areAllStored
  return areAllStored
}
