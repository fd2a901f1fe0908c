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

/** What the last page has left behind. Read before this page stores turns of its own. */
let left: Turn[] = safeParse(deviceStorage.get(storageKey) ?? '[]')

/** Stores that a turn runs on this computer. Returns a cleanup function. */
export function markRunning(turn: Turn): () => void {
  running.set(turn.turnId, turn)
  store()
  return () => {
    running.delete(turn.turnId)
    store()
  }
}

/** Ends the turns of a page that was reloaded or has crashed. Nobody could see or stop what their agents do. */
export function endTurnsOfLastPage(bridge: AgentBridge) {
  for (const { sessionId, turnId } of left) {
    bridge.closeAgentSession(sessionId).catch(() => {})
    apiClient.agentRun.interrupt.mutate({ turnId }).catch(() => {})
  }
  left = []
  store()
}
