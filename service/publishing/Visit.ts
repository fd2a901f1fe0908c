import type { Database } from '../database/openDatabase.ts'
import type { AttemptLimit } from './AttemptLimit.ts'
import type { BlogDomains } from './blog/BlogDomains.ts'
import type { FileTickets } from './fileTickets.ts'

export interface Sharing {
  tickets: FileTickets
  attempts: AttemptLimit
  domains: BlogDomains
}

/** What a public page needs to answer somebody. */
export interface Visit {
  database: Database
  sharing: Sharing
  /** Of a visitor who is signed in. */
  userId?: string
}

/** A visit of somebody who is signed in. */
export type MemberVisit = Visit & { userId: string }
