import type { Database } from '../database/openDatabase.ts'
import type { passwordAttempts } from './AttemptLimit.ts'
import type { BlogDomains } from './blog/BlogDomains.ts'
import type { FileTickets } from './fileTickets.ts'

export interface Sharing {
  tickets: FileTickets
  attempts: ReturnType<typeof passwordAttempts>
  domains: BlogDomains
}

/** Context of requests for public pages. */
export interface Visit {
  database: Database
  sharing: Sharing
  /** Where the request comes from, for limits that count by address. */
  address?: string
  /** Set if the visitor is signed in. */
  userId?: string
}

/** A request with a session. */
export type MemberVisit = Visit & { userId: string }
