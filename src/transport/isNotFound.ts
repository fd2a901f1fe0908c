import { TRPCClientError } from '@trpc/client'

/** Whether the service refused a call because what it asks for does not exist, such as a deleted note. */
export const isNotFound = (error: unknown): boolean =>
  error instanceof TRPCClientError && error.data?.code === 'NOT_FOUND'
