import type { DurableAgentEvent } from '../../contracts/agents/agentEvent.ts'
import type { AgentBridge } from '../../contracts/agents/desktopBridge.ts'
import { deviceStorage, parseList } from '../../platform/deviceStorage.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { createRunLog, waitingEvents } from './waitingEvents.ts'

interface Turn {
  sessionId: string
  turnId: string
}

const storageKey = 'quenzo:running-agent-turns'

const running = new Map<string, Turn>()
const store = () => void deviceStorage.set(storageKey, JSON.stringify([...running.values()]))

/** Turns that were still running when the last page was closed. Read before this page overwrites them. */
let left = parseList<Turn>(deviceStorage.get(storageKey))

/** Stores a running turn of this computer. Returns a cleanup function. */
export function markRunning(turn: Turn): () => void {
  running.set(turn.turnId, turn)
  store()
  return () => {
    running.delete(turn.turnId)
    store()
  }
}

/** Ends the turns of a page that was reloaded or has crashed, because the user can no longer see or stop them. */
export async function endTurnsOfLastPage(bridge: AgentBridge) {
  for (const { sessionId } of left) bridge.closeAgentSession(sessionId).catch(() => {})
  const turnIds = left.map(({ turnId }) => turnId)
  left = []
  store()
  const events = await waitingEvents.load()
  for (const turnId of new Set([...turnIds, ...events.keys()])) {
    if (!running.has(turnId)) void endTurn(turnId, events.get(turnId) ?? [])
  }
}

/** Stores first what the agent did: the service keeps only the first end of a turn, and it may have ended well. */
async function endTurn(turnId: string, events: readonly DurableAgentEvent[]) {
  const log = createRunLog(turnId)
  for (const event of events) log.add(event)
  await log.drain()
  apiClient.agentRun.interrupt.mutate({ turnId }).catch(() => {})
}
