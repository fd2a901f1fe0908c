/** What the service does with a command on a note's text: writes something new, changes the text, or comments on it. */
export type EditorAiTool = 'generate' | 'edit' | 'comment'

/** What a command works on, in plain text. */
export interface EditorAiContext {
  /** The block that holds the selection, or the first selected block. */
  blockId?: string
  documentText: string
  hasSelection: boolean
  preferredLocale?: string
  selectedText: string
}

/** Where a command works, in the terms of the editor. Quick helpers have no document and send the tool alone. */
export interface EditorAiPlace {
  children?: readonly object[]
  selection?: object | null
  /** What the command works on: blocks, which need not be neighbours, table cells, or a part of one block. */
  nodes?: readonly object[]
  toolName: EditorAiTool | null
}

export interface AiChatMessage {
  id: string
  role: 'user' | 'assistant'
  parts: AiChatPart[]
}

export type AiChatPart =
  { type: 'text'; text: string } | { type: `data-${string}`; id?: string; data: unknown }

/** The body of POST /api/ai/command. */
export interface AiCommandRequest {
  ctx: EditorAiPlace
  /** "editor" for every note editor. */
  id: string
  messages: readonly AiChatMessage[]
  trigger: 'submit-message' | 'regenerate-message'
  /** The answer that is wanted again. */
  messageId?: string
  modelId?: string
  /** The date where the user is, and their time zone. */
  today?: string
  editorContext: EditorAiContext
}

/** New content of a table cell, in Markdown. */
export interface AiCellUpdate {
  id: string
  content: string
}

/** A comment on a passage that begins in a block. The passage is Markdown. */
export interface AiPassageComment {
  blockId: string
  content: string
  comment: string
}

/** What an answer carries beside its text. Without `status` there is more to come. */
export type AiDataPart =
  | { type: 'data-toolName'; data: EditorAiTool }
  | { type: 'data-table'; data: { status?: 'finished'; cellUpdate?: AiCellUpdate } }
  /** A command about the whole note was answered from a part of it. */
  | { type: 'data-excerpt'; data: true }
  | { type: 'data-comment'; data: { status?: 'finished'; comment?: AiPassageComment } }

/** The events of an answer, each as JSON in a "data:" line. Clients ignore types that they don't know. */
export type AiCommandEvent =
  | { type: 'start'; messageId?: string }
  | { type: 'text-start' | 'text-end'; id: string }
  | { type: 'text-delta'; id: string; delta: string }
  /** A transient part is not kept with the answer. */
  | (AiDataPart & { id?: string; transient?: boolean })
  | { type: 'error'; errorText: string }
  /** With a reason if the answer has ended too early. */
  | { type: 'finish'; finishReason?: string }
