import { TRPCError } from '@trpc/server'
import type { AttemptLimit } from './AttemptLimit.ts'
import { hasEnded, type LinkLimits } from './linkLimits.ts'
import { isSame } from './shareKey.ts'

interface ProtectedLink extends LinkLimits {
  token: string
  /** Decrypted, or null where that is no longer possible. */
  password: string | null
}

/** What a visitor gets in place of what was shared: it has ended, or wants another password. Undefined if it opens. */
export function refusalOf(attempts: AttemptLimit, link: ProtectedLink, typed: string) {
  if (hasEnded(link)) return { error: 'expired' } as const
  if (link.sealedPassword !== null && !opensWith(attempts, link, typed)) return { hasPassword: true }
  return undefined
}

/**
 * Whether the typed password opens a link. Throws while the link rests after too many wrong ones. A link whose own
 * password can't be decrypted stays closed.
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
