import type { AgentAttachment } from '../../contracts/agents/desktopBridge.ts'
import type {
  ChatFilePart,
  ChatGeneratedImage,
  ChatReference,
  ChatRole,
  StoredAgentEvent,
} from '../../contracts/ai/chat.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { ReferencedNote } from './buildReferenceNotesPrompt.ts'

export interface ToolCall {
  toolCallId: string
  toolName: string
  args: unknown
}

export interface ToolResult extends ToolCall {
  result: unknown
}

export interface TokenUsage {
  promptTokens: number
  completionTokens: number
  totalTokens: number
}

/** What belongs to an answer beside its text. */
export interface AssistantMetadata {
  usage?: TokenUsage
  /** Milliseconds from the request to the first text. Stored conversations spell it like this. */
  fristCharDelay?: number
  reasoning?: string
  /** Milliseconds. */
  reasoningDuration?: number
  toolCalls?: ToolCall[]
  toolResults?: ToolResult[]
  agentEvents?: StoredAgentEvent[]
  generatedImages?: readonly ChatGeneratedImage[]
  /** Suggested next questions. */
  followups?: string[]
  notes?: LegacyNote[]
}

/** A file on this computer that waits for the next question to an agent here. */
export interface PendingAgentAttachment extends AgentAttachment {
  id: string
  /** Bytes. */
  size: number
  /** A data URL, of pictures. */
  previewUrl?: string
  /** The beginning, of texts. */
  previewText?: string
}

/** What the user sent along with a question. */
export interface QuestionExtras {
  images: ChatFilePart[]
  references: ChatReference[]
  /** The notes with their text, which the service keeps once it has accepted the question. */
  notes: ReferencedNote[]
  /** For an agent on this computer. */
  files: PendingAgentAttachment[]
}

export interface ChatMessage {
  id: string
  role: ChatRole
  content: string
  metadata: AssistantMetadata
  /** Of questions. */
  extras?: QuestionExtras
  /** The service doesn't have this question yet, so the next request carries all of it. */
  isUnsent?: boolean
  createdAt: Date
}
