import type { Time } from '../notes/note.ts'
import type { ChatRole, MessagePart, StoredAgentEvent } from './chat.ts'

export interface Conversation {
  id: string
  title: string
  groupId: string | null
  isPinned: boolean
  /** Whether it has a link for others. */
  isShare: boolean
  sortOrder: number
  createdAt: Time
  updatedAt: Time
  /** Null for answers of the service's own chat. */
  agentRuntime: string | null
  agentDeviceId: string | null
}

export interface StoredMessage {
  id: string
  role: ChatRole
  parts: MessagePart[]
  agentEvents?: StoredAgentEvent[]
  createdAt: Time
}

export interface ConversationDetail extends Conversation {
  /** Another one after every change. */
  version: string
  /** Empty if the page has this version. */
  messages: StoredMessage[]
  /** Running while any answer is being written. Null if the last one is whole, or was stopped by its reader. */
  lastAnswer: 'running' | 'cutOff' | null
  /** Stops an answer that another window has asked for, or this one before a reload. */
  runningTurnId: string | null
}

export interface ConversationGroup {
  id: string
  name: string
}

/** What the holder of a link reads. */
export interface SharedConversation
  extends Pick<ConversationDetail, 'id' | 'title' | 'createdAt' | 'messages'> {
  /** Who has shared it. */
  account: { name: string; image: string | null }
}
