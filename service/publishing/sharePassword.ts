import { timingSafeEqual } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import type { AttemptLimit } from './AttemptLimit.ts'

function isSame(one: string, other: string): boolean {
  const [a, b] = [Buffer.from(one), Buffer.from(other)]
  return a.length === b.length && timingSafeEqual(a, b)
}

/**
 * Whether the typed password opens a link. Throws while the link rests after too many wrong ones. A link whose own
 * password can't be decrypted any more (null) stays closed.
 */
export function opensWith(
  attempts: AttemptLimit,
  { token, password }: { token: string; password: string | null },
  typed: string,
): boolean {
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
