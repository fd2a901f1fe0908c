import { agentBridge } from '../../../platform/desktopShell.ts'
import { deviceStorage } from '../../../platform/deviceStorage.ts'
import { isAiOn } from '../../../stores/user/userSettings.ts'
import { pickQuickToolRuntime } from '../../../transport/chat/quickToolAi.ts'
import { runDesktopCodex } from '../../../transport/chat/runDesktopCodex.ts'

/** Whether the user has selected an agent on this computer. It then also handles the AI requests of Apps. */
export const usesDesktopAgentRuntime = (): boolean =>
  isAiOn() &&
  pickQuickToolRuntime(deviceStorage.get('selectedAgentRuntime'), agentBridge() !== undefined) === 'codex'

interface DesktopGeneration {
  prompt: string
  system?: string
  signal?: AbortSignal
  /** Called with the whole text so far. */
  onText: (text: string) => void
}

/** Handles an App's AI request with the agent on this computer. */
export async function generateWithDesktopAgent({ prompt, system = '', signal, onText }: DesktopGeneration) {
  const command = { instruction: prompt, selectedText: '', appSystem: system, signal, onText }
  return { text: await runDesktopCodex(command) }
}
