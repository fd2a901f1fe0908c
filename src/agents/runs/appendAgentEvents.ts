import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import { unsendableNames } from '../../contracts/unsendableNames.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { sleep } from '../../platform/sleep.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'

/** Stores the events of a turn. Renames members that can't be serialized, such as "constructor" to "constructor_". */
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

/** For runs controlled by another device. Rejects after three attempts: without a record, the user couldn't see the run. */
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

/** Error codes for which a retry can succeed. Undefined if the service was not reached. */
const passing = new Set([undefined, 'UNAUTHORIZED', 'TOO_MANY_REQUESTS', 'TIMEOUT', 'SERVICE_UNAVAILABLE'])

/** How often the service may fail with the same events, within half a minute. They would hold up all others. */
const mostFailures = 8

/**
 * For runs on this computer: retries until the service is reached, and skips events that it refuses. Resolves to whether
 * all events were stored.
 */
export async function appendAtLast(turnId: string, events: readonly AgentEvent[]): Promise<boolean> {
  let failures = 0
  const isStored = await keepTrying(async () => {
    try {
      await appendAgentEvents(turnId, events)
      return true
    } catch (error) {
      const code = errorCode(error)
      if (passing.has(code)) throw error
      if (code === 'INTERNAL_SERVER_ERROR' && ++failures < mostFailures) throw error
      return false
    }
  })
  if (isStored || events.length === 1) return isStored
  let areAllStored = true
  for (const event of events) areAllStored = (await appendAtLast(turnId, [event])) && areAllStored
  return areAllStored
}
