import type { Generated } from 'kysely'
import type { Flag } from '../database/columns.ts'

/** The part of the auth library's table that this service reads and writes. */
interface UserTable {
  id: string
  name: string
  email: string
  username: string | null
  displayUsername: string | null
  image: string | null
  /** Null for accounts that are older than roles. */
  role: string | null
  emailVerified: Flag
  /** In ISO 8601, as all times of the auth library. */
  createdAt: string
  updatedAt: string
}

/** A way in which somebody signs in. */
interface AccountTable {
  id: string
  userId: string
  /** "credential" for a password. */
  providerId: string
  accountId: string
  /** Hashed. */
  password: string | null
  createdAt: string
  updatedAt: string
}

interface OutboxTable {
  id: Generated<number>
  recipient: string
  subject: string
  text: string
  createdAt: number
}

interface ConfigTable {
  ownerId: string
  key: string
  valueJson: string
}

export interface AccountTables {
  user: UserTable
  account: AccountTable
  outbox: OutboxTable
  config: ConfigTable
}
