import { TRPCClientError } from '@trpc/client'

/** Codes that the service sends as the message: the protocol's own are too general for them. */
const specificCodes = [
  'USERNAME_TAKEN',
  'EMAIL_CONFIRMATION_MISMATCH',
  'blog_profile_not_public',
  'profile_publication_confirmation_required',
]

/**
 * The code of the service's refusal, such as "NOT_FOUND". Undefined for all other errors, such as a lost connection.
 */
export function errorCode(error: unknown): string | undefined {
  if (!(error instanceof TRPCClientError)) return undefined
  const { message, data } = error
  // The database's own refusal of a duplicate, which some procedures let through.
  if (message.includes('Unique constraint')) return 'CONFLICT'
  return specificCodes.find((code) => message.includes(code)) ?? data?.code
}
