import { TRPCClientError } from '@trpc/client'

/** Whether the service itself has said no. Any other failure may have come after it made the note. */
export function isRefusal(error: unknown): boolean {
  const status: unknown = error instanceof TRPCClientError ? error.data?.httpStatus : undefined
  return typeof status === 'number' && status >= 400 && status < 500
}
