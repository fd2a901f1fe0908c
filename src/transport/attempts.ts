import { isRevision } from '../platform/isRevision.ts'
import { randomUuid } from '../platform/randomUuid.ts'

/** How a text was sent. The service may have it, though no answer came. */
export interface Attempt {
  id: string
  /** Its first words under this id. */
  content: string
  /** Its words after the last change. */
  latest?: string
  /** The comment that it answers, or the words that it is about. */
  target?: string
}

/** The attempt after a change of its text. Returns undefined if most words have gone at once: what follows is another text. */
export const attemptOf = (text: string, attempt: Attempt | undefined): Attempt | undefined =>
  attempt && isRevision(attempt.latest ?? attempt.content, text) ? { ...attempt, latest: text } : undefined

/** The same as the last one, if that was the same text, possibly in other words: the service then has it once. */
export function nextAttempt(content: string, last: Attempt | undefined, target?: string): Attempt {
  const attempt = attemptOf(content, last)
  return attempt && attempt.target === target ? attempt : { id: randomUuid(), content, target }
}
