import type { Generated } from 'kysely'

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
  outbox: OutboxTable
  config: ConfigTable
}
