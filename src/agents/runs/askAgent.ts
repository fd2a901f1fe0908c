import { agentBridge } from '../../platform/desktopShell.ts'
import type { AgentHost } from '../../stores/ai/AgentHost.ts'
import type { QuestionExtras } from '../../stores/ai/ChatMessage.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { askLocalAgent, disposeLocalAgentSessions } from './askLocalAgent.ts'
import { askRemoteAgent } from './remoteRuns.ts'

/** Asks an agent on this computer, or elsewhere on the computer that is connected. */
export const askAgent = (
  host: AgentHost,
  conversation: OpenConversation,
  text: string,
  extras: QuestionExtras,
) =>
  agentBridge() ? askLocalAgent(host, conversation, text, extras) : askRemoteAgent(host, conversation, text)

export const newChatBegins = disposeLocalAgentSessions
