import type { CommentAnchor } from './commentAnchor.ts'

/** The text of a comment, with the basic marks. */
export type CommentBody = { type: 'p'; children: CommentText[] }[]

export interface CommentText {
  text: string
  [mark: string]: unknown
}

export interface Comment {
  id: string
  contentRich: CommentBody
  createdAt: Date
  discussionId: string
  isEdited: boolean
  userId: string
  /** Set when the author changes it. */
  updatedAt?: Date
}

/** A thread of comments on words of a note, or on a suggestion. */
export interface Discussion {
  id: string
  /** Oldest first. */
  comments: Comment[]
  createdAt: Date
  /** The words that it is about. */
  documentContent?: string
  isResolved: boolean
  userId: string
  /** Known only to the open editor, as what the AI has said. */
  isLocal?: boolean
  /** Said by the AI, and not accepted yet. */
  isWaiting?: boolean
}

export interface DiscussionUser {
  id: string
  name: string
  avatarUrl: string
}

interface NewMessage {
  content: string
  contentRich: CommentBody
}

/** How comments are stored. Each call fails if the service refuses it. */
export interface DiscussionPersistence {
  createThread: (
    thread: NewMessage & { id: string; documentContent: string; anchor?: CommentAnchor },
  ) => Promise<Discussion>
  createMessage: (message: NewMessage & { discussionId: string }) => Promise<Comment>
  updateMessage: (message: NewMessage & { id: string; discussionId: string }) => Promise<Comment>
  deleteMessage: (message: { id: string; discussionId: string }) => Promise<unknown>
  resolveThread: (id: string, resolved: boolean) => Promise<unknown>
}
