/** An image that a model made during an answer. It is one of the user's files. */
export interface ChatGeneratedImage {
  attachmentId: string
  /** A path on the API origin. */
  url: string
  mediaType: string
  prompt: string
  /** What the model made of the prompt. */
  revisedPrompt?: string
  size?: number
}

/** A picture or another file of a question: a data URL, or a path on the API origin once the service has stored it. */
export interface ChatFilePart {
  type: 'file'
  mediaType: string
  filename: string
  /** `quenzo-attachment:` and an id name a file that the user already has. */
  url: string
}

/** A note that the user has attached to a question. */
export interface ChatReference {
  id: string
  title: string
}

export type MessagePart =
  | { type: 'text'; text: string }
  | ChatFilePart
  | { type: 'data-generated-image'; data: ChatGeneratedImage }
  | { type: 'data-references'; data: ChatReference[] }

export type ChatRole = 'system' | 'user' | 'assistant'

export interface ChatRequestMessage {
  id: string
  role: ChatRole
  parts: MessagePart[]
  /** The service had it. If it no longer does, the user has replaced it on another device. */
  isStored?: true
}

/** The body of POST /api/chat. Absent members are off. */
export interface ChatRequest {
  messages: ChatRequestMessage[]
  conversationId?: string
  /** Names the answer. A browser that repeats a request whose connection broke gets one answer, and pays for one. */
  turnId?: string
  modelId?: string
  /** The date where the user is, and their time zone. */
  today?: string
  enableThinking?: true
  enableWebSearch?: true
  /** The browser has few connections to the service, and may not use them all for answers. */
  hasFewConnections?: true
  aiTool?: { source: 'builtin' | 'custom'; id: string }
  /** Questions that are replaced, with their answers, as soon as the last one has an answer. */
  replaces?: readonly string[]
}

/** The events of an answer, each as JSON in a "data:" line. Clients ignore types that they don't know. */
export type ChatStreamEvent =
  | { type: 'text-delta'; delta: string }
  | { type: 'tool-input-start'; toolCallId: string; toolName: string }
  | { type: 'tool-input-available'; toolCallId: string; input: unknown }
  | { type: 'tool-output-available'; toolCallId: string; output: unknown }
  /** The whole reasoning so far. */
  | { type: 'data-reasoning'; data: string }
  /** The status is that of a refusal before the first word. */
  | { type: 'error'; errorText?: string; error?: { message?: string }; status?: number }

/** Why a chat request was refused. */
export interface ChatRefusal {
  error?: string
  message?: string
  balance?: unknown
}

/** One event of what an answer did on its way, as it is stored with the answer. */
export interface StoredAgentEvent {
  type: string
  /** Only of events that are stored one by one. */
  sequence?: number
  createdAt: string
  payload: Record<string, unknown>
  eventId?: string
  itemId?: string
  visibility?: 'user' | 'private'
}
