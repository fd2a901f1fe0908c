import type { ApiClient } from '../../transport/api.tsx'
import { type CommentAttempt, sendComment } from '../../transport/sendComment.ts'
import { changeCommentDraft, commentDraft } from './noteComments.ts'

/** Sends what is written below a note. */
export function sendNoteComment({ comment }: ApiClient, noteId: string): Promise<unknown> {
  const { content, reply, attempt } = commentDraft(noteId)
  const parentId = reply?.id
  const storeAttempt = (attempt: CommentAttempt) => changeCommentDraft(noteId, { attempt })
  const sent = { content, target: parentId, attempt, storeAttempt }
  return sendComment<unknown>(sent, {
    async find(id) {
      const threads = await comment.list.query({ noteId, scope: 'NOTE' })
      return threads.flatMap(({ messages }) => messages).find((message) => message.id === id)?.content
    },
    create: (id) =>
      reply
        ? comment.createMessage.mutate({ id, threadId: reply.threadId, parentId, content })
        : comment.createThread.mutate({ id, noteId, scope: 'NOTE', content }),
    replace: (id) => comment.updateMessage.mutate({ id, content }),
  })
}
