import { sql } from 'kysely'
import type { FileTicket } from './fileTickets.ts'

/** What every link stores of its end and its password. */
export interface LinkLimits {
  expiresAt: number | null
  /** Encrypted, so that its owner can read it again. */
  sealedPassword: string | null
}

/** Without an end and a password, a link has none. */
export const linkLimits = ({ expireAt, password }: { expireAt?: Date | null; password?: string }) => ({
  expiresAt: expireAt ? expireAt.getTime() : null,
  sealedPassword: password ? sql<string>`seal(${password})` : null,
})

export const hasEnded = ({ expiresAt }: LinkLimits) => expiresAt !== null && expiresAt <= Date.now()

/**
 * Whether a link still opens files with an address that was handed out earlier: not once it has ended, nor what was
 * handed out before it had a password.
 */
export const opensFiles = (link: LinkLimits, { isBehindPassword }: FileTicket) =>
  !hasEnded(link) && (link.sealedPassword === null || isBehindPassword)
