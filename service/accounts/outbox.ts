import type { Database } from '../database/openDatabase.ts'

export interface Mail {
  recipient: string
  subject: string
  text: string
}

/** Mail leaves this machine only as far as a table: a log is no place for a link that signs somebody in. */
export async function putIntoOutbox(database: Database, mail: Mail) {
  await database
    .insertInto('outbox')
    .values({ ...mail, createdAt: Date.now() })
    .execute()
}
