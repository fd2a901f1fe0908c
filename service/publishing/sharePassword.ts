import { TRPCError } from '@trpc/server'
import { isSame } from '../secretKey.ts'
import { hasEnded, type LinkLimits } from './linkLimits.ts'
import type { Visit } from './Visit.ts'

interface ProtectedLink extends LinkLimits {
  token: string
  /** Null if it can't be decrypted. */
  password: string | null
}

/** Returns an error for expired links and wrong passwords, undefined if the share opens. */
export function refusalOf(visit: Visit, link: ProtectedLink, typed: string) {
  if (hasEnded(link)) return { error: 'expired' } as const
  if (link.sealedPassword !== null && !opensWith(visit, link, typed)) return { hasPassword: true }
  return undefined
}

/**
 * Checks a share's password. Throws if the share is locked after too many attempts. A share whose password can't be
 * decrypted stays closed.
 */
function opensWith(
  { sharing: { attempts }, address }: Visit,
  { token, password }: ProtectedLink,
  typed: string,
): boolean {
  if (!typed) return false
  const { ofLinks, ofAddresses } = attempts
  // Earlier guesses say nothing about a new password.
  const link = `${token} ${password}`
  const visitor = `${link} ${address}`
  if (ofAddresses.isResting(visitor)) {
    throw new TRPCError({ code: 'FORBIDDEN', message: 'Too many attempts. Try again in an hour.' })
  }
  if (ofLinks.isResting(link)) {
    throw new TRPCError({ code: 'TOO_MANY_REQUESTS', message: 'Too many attempts. Try again in a minute.' })
  }
  if (password === null || !isSame(password, typed)) {
    ofLinks.fail(link, typed)
    ofAddresses.fail(visitor, typed)
    return false
  }
  ofLinks.succeed(link)
  ofAddresses.succeed(visitor)
  return true
}
