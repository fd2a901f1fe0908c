import type { AgentBridge } from '../../contracts/agents/desktopBridge.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { apiClient } from '../../transport/apiClient.ts'

interface Turn {
  sessionId: string
  turnId: string
}

const storageKey = 'quenzo:running-agent-turns'

const running = new Map<string, Turn>()
const store = () => void deviceStorage.set(storageKey, JSON.stringify([...running.values()]))

/** Turns that were still running when the last page was closed. Read before this page overwrites them. */
let left: Turn[] = safeParse(deviceStorage.get(storageKey) ?? '[]')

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
export function endTurnsOfLastPage(bridge: AgentBridge) {
  for (const { sessionId, turnId } of left) {
    bridge.closeAgentSession(sessionId).catch(() => {})
    apiClient.agentRun.interrupt.mutate({ turnId }).catch(() => {})
  }
  left = []
  store()
}
