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
  /** Null for accounts created before roles existed. */
  role: string | null
  emailVerified: Flag
  /** In ISO 8601, as all times of the auth library. */
  createdAt: string
  updatedAt: string
}

/** Nobody can sign in any more, while notes may still be there. */
interface DeletedAccountTable {
  ownerId: string
  deletedAt: number
}

/** The address of a blog before it was renamed. Nobody else gets it. */
interface FormerUsernameTable {
  username: string
  ownerId: string
  /** Whether links with it lead to the blog. */
  isForwarded: Flag
  leftAt: number
}

/** A user's sign-in method. */
interface AccountTable {
  id: string
  userId: string
  /** "credential" for sign-ins with a password. */
  providerId: string
  accountId: string
  /** Hashed. */
  password: string | null
  createdAt: string
  updatedAt: string
}

/** A sign-in of a browser or an application. */
interface SessionTable {
  id: string
  userId: string
  expiresAt: string
}

interface OutboxTable {
  id: Generated<number>
  recipient: string
  subject: string
  text: string
  createdAt: number
  /** Sent, or refused for good by the mail server. */
  isDone: Generated<0 | 1>
}

interface ConfigTable {
  ownerId: string
  key: string
  valueJson: string
}

export interface AccountTables {
  user: UserTable
  deletedAccount: DeletedAccountTable
  formerUsername: FormerUsernameTable
  account: AccountTable
  session: SessionTable
  outbox: OutboxTable
  config: ConfigTable
}
