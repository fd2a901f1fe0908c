import { randomUuid } from '../../platform/randomUuid.ts'
import { isRevision } from '../../stores/notes/returnedNotes.ts'
import type { ApiClient } from '../../transport/api.tsx'
import { changeCommentDraft, commentDraft } from './noteComments.ts'

/** Sends what is written below a note. Sent again after an answer was lost, it must not be there twice. */
export async function sendComment({ comment }: ApiClient, noteId: string): Promise<unknown> {
  const { content, reply, attempt } = commentDraft(noteId)
  const parentId = reply?.id
  const isSame = attempt?.content === content && attempt.target === parentId
  if (attempt && !isSame && isRevision(attempt.content, content)) {
    const threads = await comment.list.query({ noteId, scope: 'NOTE' })
    const hasArrived = threads.some(({ messages }) => messages.some(({ id }) => id === attempt.id))
    if (hasArrived) return comment.updateMessage.mutate({ id: attempt.id, content })
  }
  const id = isSame ? attempt.id : randomUuid()
  changeCommentDraft(noteId, { attempt: { id, content, target: parentId } })
  return reply
    ? comment.createMessage.mutate({ id, threadId: reply.threadId, parentId, content })
    : comment.createThread.mutate({ id, noteId, scope: 'NOTE', content })
}
