import { errorCode } from '../../transport/errorCode.ts'

/** Retry options for changes of Apps, which the service limits per minute. */
export const rateLimitRetry = {
  retry: (failures: number, error: unknown) => failures < 2 && errorCode(error) === 'TOO_MANY_REQUESTS',
  /** Milliseconds. */
  retryDelay: 61_000,
}
