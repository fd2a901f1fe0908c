import { TRPCError } from '@trpc/server'
import type { AttemptLimit } from './AttemptLimit.ts'
import { hasEnded, type LinkLimits } from './linkLimits.ts'
import { isSame } from './shareKey.ts'

interface ProtectedLink extends LinkLimits {
  token: string
  /** Null if it can't be decrypted. */
  password: string | null
}

/** Returns an error for expired links and wrong passwords, undefined if the share opens. */
export function refusalOf(attempts: AttemptLimit, link: ProtectedLink, typed: string) {
  if (hasEnded(link)) return { error: 'expired' } as const
  if (link.sealedPassword !== null && !opensWith(attempts, link, typed)) return { hasPassword: true }
  return undefined
}

/**
 * Checks a share's password. Throws if the share is locked after too many attempts. A share whose password can't be
 * decrypted stays closed.
 */
function opensWith(attempts: AttemptLimit, { token, password }: ProtectedLink, typed: string): boolean {
  if (!typed) return false
  if (attempts.isResting(token)) {
    throw new TRPCError({ code: 'TOO_MANY_REQUESTS', message: 'Too many attempts. Try again in a minute.' })
  }
  if (password === null || !isSame(password, typed)) {
    attempts.fail(token)
    return false
  }
  attempts.succeed(token)
  return true
}
