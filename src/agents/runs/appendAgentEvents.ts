import type { AgentEvent } from '../../contracts/agents/agentEvent.ts'
import { unsendableNames } from '../../contracts/unsendableNames.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** Stores what an agent did in a turn. Members that no request can carry get a longer name, as in "constructor_". */
export const appendAgentEvents = (turnId: string, events: readonly AgentEvent[]) =>
  apiClient.agentRun.append.mutate({ turnId, events: JSON.parse(JSON.stringify(events), renameMembers) })

function renameMembers(_: string, value: unknown): unknown {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, member]) => [unsendableNames.has(name) ? `${name}_` : name, member]),
  )
}
