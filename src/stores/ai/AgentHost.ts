import type { Conversation } from '../../contracts/ai/conversation.ts'
import type { QuestionExtras } from './ChatMessage.ts'
import type { OpenConversation, RunningTurn } from './OpenConversation.ts'
import type { RemoteAgents } from './RemoteAgents.ts'

/** What agents need of the assistant. It loads them on demand, so they can't import it. */
export interface AgentHost extends RemoteAgents {
  /** The open one, once it has loaded. */
  readonly conversation: OpenConversation | undefined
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
  giveBack(conversation: OpenConversation, text: string, extras?: QuestionExtras): void
  /** Reads a conversation again, unless an answer is on its way. */
  reloadConversation(conversation: OpenConversation): Promise<void>
}
