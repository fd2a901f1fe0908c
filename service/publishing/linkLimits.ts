import { sql } from 'kysely'
import type { FileTicket } from './fileTickets.ts'

/** Expiry date and password of a link. */
export interface LinkLimits {
  expiresAt: number | null
  /** Encrypted, not hashed: the owner can view it. */
  sealedPassword: string | null
}

/** Missing values remove the limit. */
export const linkLimits = ({ expireAt, password }: { expireAt?: Date | null; password?: string }) => ({
  expiresAt: expireAt ? expireAt.getTime() : null,
  sealedPassword: password ? sql<string>`seal(${password})` : null,
})

export const hasEnded = ({ expiresAt }: LinkLimits) => expiresAt !== null && expiresAt <= Date.now()

/** Whether a signed file URL is still valid: the link must not have expired, or received another password since. */
export const opensFiles = (link: LinkLimits & { password: string | null }, { knows }: FileTicket) =>
  !hasEnded(link) && (link.sealedPassword === null || (link.password !== null && knows(link.password)))
