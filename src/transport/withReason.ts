import { errorCode } from './errorCode.ts'
import { isUnauthorized } from './queryClient.ts'

/** Adds why the service refused a call, such as a full disk, to what people are told of it. */
export const withReason = (text: string, error: unknown): string =>
  error instanceof Error && errorCode(error) && !isUnauthorized(error) ? `${text} ${error.message}` : text
