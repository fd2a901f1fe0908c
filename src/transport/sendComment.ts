import { isRevision } from '../platform/isRevision.ts'
import { randomUuid } from '../platform/randomUuid.ts'

/** How a comment was sent last. The service may have it, though no answer came. */
export interface CommentAttempt {
  id: string
  content: string
  /** The comment that it answers, or the words that it is about. */
  target?: string
}

/** Returns undefined once most of its words are gone from the field: what stands there is another comment. */
export const attemptOf = (text: string, attempt: CommentAttempt | undefined) =>
  attempt && isRevision(attempt.content, text) ? attempt : undefined

/** What to send under the id of the last attempt, if that was the same comment, possibly in other words. */
export const nextAttempt = (content: string, last: CommentAttempt | undefined): CommentAttempt => ({
  id: attemptOf(content, last)?.id ?? randomUuid(),
  content,
})

interface SentComment {
  content: string
  target?: string
  /** Stored beside the words until the answer has come, as these are. */
  attempt?: CommentAttempt
  storeAttempt: (attempt: CommentAttempt) => void
}

interface CommentCalls<Answer> {
  /** The text of a comment, or undefined if the service does not have it. */
  find: (id: string) => Promise<string | undefined>
  /** The service returns the comment that it has under this id, if there is one. */
  create: (id: string) => Promise<Answer>
  /** Puts the corrected words in the place of a comment that had arrived. `createNew` sends them as another one. */
  replace: (id: string, createNew: () => Promise<Answer>) => Promise<Answer>
}

/** Sends a comment. Sent again after an answer was lost, corrected or not, it must not be there twice. */
export async function sendComment<Answer>(
  { content, target, storeAttempt, ...sent }: SentComment,
  { find, create, replace }: CommentCalls<Answer>,
): Promise<Answer> {
  const createAs = (id: string) => {
    storeAttempt({ id, content, target })
    return create(id)
  }
  const attempt = attemptOf(content, sent.attempt)
  if (!attempt || attempt.target !== target) return createAs(randomUuid())
  const arrived = await find(attempt.id)
  // The service trims what it stores.
  if ((arrived ?? attempt.content).trim() === content.trim()) return createAs(attempt.id)
  const createNew = () => createAs(randomUuid())
  return arrived === undefined ? createNew() : replace(attempt.id, createNew)
}
