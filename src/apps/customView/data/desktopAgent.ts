import { agentBridge } from '../../../platform/desktopShell.ts'
import { deviceStorage } from '../../../platform/deviceStorage.ts'
import { pickQuickToolRuntime } from '../../../transport/chat/quickToolAi.ts'
import { runDesktopCodex } from '../../../transport/chat/runDesktopCodex.ts'

/** Whether the user's choice is an agent on this computer, which then answers Apps too. */
export const usesDesktopAgentRuntime = (): boolean =>
  pickQuickToolRuntime(deviceStorage.get('selectedAgentRuntime'), agentBridge() !== undefined) === 'codex'

interface DesktopGeneration {
  prompt: string
  system?: string
  signal?: AbortSignal
  /** Gets the text so far. */
  onText: (text: string) => void
}

/** Answers an App with the agent on this computer. */
export async function generateWithDesktopAgent({ prompt, system = '', signal, onText }: DesktopGeneration) {
  const command = { instruction: prompt, selectedText: '', appSystem: system, signal, onText }
  return { text: await runDesktopCodex(command) }
}
