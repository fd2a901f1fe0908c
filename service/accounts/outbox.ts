import type { Database } from '../database/openDatabase.ts'

export interface Mail {
  recipient: string
  subject: string
  text: string
}

/** Milliseconds. Then the links in a mail have ended. */
export const linkLife = 3_600_000

/** Milliseconds. An administrator can look up why somebody got no mail. */
const kept = 7 * 86_400_000

/** Stores a mail, which `sendMails` sends if a mail server is set. It contains a sign-in link, which must not be logged. */
export async function putIntoOutbox(database: Database, mail: Mail) {
  await database
    .deleteFrom('outbox')
    .where('createdAt', '<', Date.now() - kept)
    .execute()
  await database
    .insertInto('outbox')
    .values({ ...mail, createdAt: Date.now() })
    .execute()
}

/** Whether this address has got a mail within the last minute. */
export async function hasRecentMail(database: Database, recipient: string): Promise<boolean> {
  const mail = await database
    .selectFrom('outbox')
    .select('id')
    .where('recipient', '=', recipient)
    .where('createdAt', '>', Date.now() - 60_000)
    .executeTakeFirst()
  return mail !== undefined
}
