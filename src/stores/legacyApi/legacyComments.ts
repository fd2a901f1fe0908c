import type { CommentMessage, CommentThread } from '../../contracts/notes/comment.ts'
import type { Time } from '../../contracts/notes/note.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** A comment with its nested replies. */
export interface LegacyComment {
  id: string
  threadId: string
  content: string
  createdAt: Time
  guestName: null
  guestUA: null
  account: (CommentMessage['author'] & { nickname: string }) | null
  replies: LegacyComment[]
}

interface NewLegacyComment {
  noteId: string | number
  content: string
  /** Set for replies. */
  parentId?: string | number
  threadId?: string | number
}

export const commentThreads = apiClient.comment

export function toLegacyComments({
  id: threadId,
  messages: [first, ...others],
}: CommentThread): LegacyComment[] {
  const build = ({ id, content, createdAt, author }: CommentMessage): LegacyComment => ({
    id,
    threadId,
    content,
    createdAt,
    guestName: null,
    guestUA: null,
    account: author ? { id: author.id, name: author.name, nickname: author.name, image: author.image } : null,
    replies: others.filter(({ parentId }) => parentId === id).map(build),
  })
  return first ? [build(first)] : []
}

const openThreads = (noteId: string | number) =>
  commentThreads.list.query({ noteId: String(noteId), scope: 'NOTE', includeResolved: false })

async function findThreadId(noteId: string | number, messageId: string): Promise<string> {
  const threads = await openThreads(noteId)
  const thread = threads.find(({ messages }) => messages.some(({ id }) => id === messageId))
  if (!thread) throw new Error('Comment thread not found')
  return thread.id
}

export const comments = {
  list: {
    query: async ({ noteId }: { noteId: string | number }) => ({
      items: (await openThreads(noteId)).flatMap(toLegacyComments),
    }),
  },

  create: {
    async mutate({ noteId, content, parentId, threadId }: NewLegacyComment) {
      if (!parentId) {
        return commentThreads.createThread.mutate({ noteId: String(noteId), scope: 'NOTE', content })
      }
      const parent = String(parentId)
      const thread = threadId ? String(threadId) : await findThreadId(noteId, parent)
      return commentThreads.createMessage.mutate({ threadId: thread, parentId: parent, content })
    },
  },

  delete: {
    mutate: ({ id }: { id: string | number }) => commentThreads.deleteMessage.mutate({ id: String(id) }),
  },
}
