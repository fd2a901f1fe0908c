import { errorCode } from './errorCode.ts'

/** Whether the service refused a call because what it asks for does not exist, such as a deleted note. */
export const isNotFound = (error: unknown): boolean => errorCode(error) === 'NOT_FOUND'

/** What was deleted elsewhere, or before an answer was lost, needs no deletion. */
export function unlessGone(error: unknown): null {
  if (isNotFound(error)) return null
  throw error
}
