import type { Database } from '../database/openDatabase.ts'

export interface Mail {
  recipient: string
  subject: string
  text: string
}

/** Mails are stored in a table. They contain sign-in links, which must not be logged. */
export async function putIntoOutbox(database: Database, mail: Mail) {
  await database
    .insertInto('outbox')
    .values({ ...mail, createdAt: Date.now() })
    .execute()
}
