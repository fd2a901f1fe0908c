import { getHarness } from '../../contracts/agents/harnesses.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import type { Question } from '../../stores/ai/Question.ts'
import { translations } from '../../texts/translations.ts'
import { askLocalAgent, disposeLocalAgentSessions } from './askLocalAgent.ts'
import { askRemoteAgent } from './remoteRuns.ts'

/** Asks an agent: in the desktop application on this computer, otherwise on the connected one. */
export async function askAgent(host: AgentHost, conversation: OpenConversation, question: Question) {
  const refusal = refusalOf(question)
  if (refusal) throw new Error(translations.t(refusal))
  const ask = agentBridge() ? askLocalAgent : askRemoteAgent
  await ask(host, conversation, question)
}

/** Returns the translation key of the refusal if the question has attachments that the agent doesn't support. */
function refusalOf({ runtime, images, notes, references, files, tool }: Question): string | undefined {
  const accepted = getHarness(runtime)?.capabilities.attachments ?? []
  if (files.some(({ kind }) => !accepted.includes(kind))) return 'agent-attachments-codex-only'
  if (images.length > 0) return 'local-agent-images-unsupported'
  if (notes.length + references.length > 0) return 'agent-notes-unsupported'
  return tool ? 'agent-tools-unsupported' : undefined
}

export const newChatBegins = disposeLocalAgentSessions
