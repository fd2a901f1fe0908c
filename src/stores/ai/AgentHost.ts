import type { Conversation } from '../../contracts/ai/conversation.ts'
import type { ModelsAndTools } from './ModelsAndTools.ts'
import type { OpenConversation, RunningTurn } from './OpenConversation.ts'

/** What agents need of the assistant. It loads them on demand, so they can't import it. */
export interface AgentHost
  extends Pick<ModelsAndTools, 'loadChatModels' | 'chatModels' | 'selectedChatModel'> {
  /** Who answers: "cloud" is the service, others are agents on a computer. */
  readonly selectedAgentRuntime: { value: string }
  /** Shows an answer on its way. */
  beginTurn(conversation: OpenConversation, turn: RunningTurn): void
  endTurn(conversation: OpenConversation): RunningTurn | undefined
  /** After a turn, however it ended. */
  continueAfter(conversation: OpenConversation): Promise<void>
  /** Called with what the service says of a conversation. Only a new one is named. */
  nameConversation(
    conversation: OpenConversation,
    names: Pick<Conversation, 'id' | 'title'>,
    agentRuntime?: string | null,
  ): void
  /** Puts a question that could not be asked back into the composer, before what the user has typed since. */
  giveBack(conversation: OpenConversation, text: string): void
}
