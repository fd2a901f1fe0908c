import type { Conversation } from '../../contracts/ai/conversation.ts'
import type { OpenConversation } from './OpenConversation.ts'
import type { RemoteAgents } from './RemoteAgents.ts'

/** What those who answer use of the composer's state. */
type Used =
  | 'chatModels'
  | 'enableWebSearch'
  | 'hasBegunQuestion'
  | 'loadChatModels'
  | 'preferredRemoteAgentDeviceId'
  | 'reloadChatModels'
  | 'remoteAgentDeviceId'
  | 'remoteAgentDevices'
  | 'remoteAgentOnline'
  | 'remoteAgentRuntimes'
  | 'remoteAgentSend'
  | 'selectedAgentRuntime'
  | 'selectedAiTool'
  | 'selectRemoteAgentRuntime'
  | 'setRemoteAgentConnection'
  | 'setRemoteAgentDevices'

/** What those who answer need of `AiStore`. It loads agents on demand, so they can't import it. */
export interface AgentHost extends Pick<RemoteAgents, Used> {
  /** The open one, once it has loaded. */
  readonly conversation: OpenConversation | undefined
  /** After an answer, however it ended: sends the question that waits for it. */
  continueAfter(conversation: OpenConversation): Promise<void>
  /** Called with what the service says of a conversation. Only a new one is named. */
  nameConversation(
    conversation: OpenConversation,
    names: Pick<Conversation, 'id' | 'title'>,
    agentRuntime?: string | null,
  ): void
  /** For a conversation that was deleted on another device: its unsent questions go into the composer of a new one. */
  leaveDeleted(conversation: OpenConversation): void
  /** Reads a conversation again, unless an answer is on its way. */
  reloadConversation(conversation: OpenConversation): Promise<void>
}
