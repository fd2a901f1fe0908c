import { inspect } from 'node:util'
import { isDiskFull } from '../database/diskReserve.ts'

/** For errors that can quote a request, which would fill the log with lines of 1 MB. */
export function logError(error: unknown) {
  // The log often lies on the same disk, and people try again and again.
  const isFull = isDiskFull(error) || (error instanceof Error && isDiskFull(error.cause))
  const text = isFull
    ? 'The disk is full. Until there is room, people can only read and delete.'
    : inspect(error)
  console.error(text.replaceAll(/^(.{1000}).+/gm, '$1…'))
}
