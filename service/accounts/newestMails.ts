import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import type { Mail } from './outbox.ts'

export interface SentMail extends Mail {
  createdAt: number
}

/** The mails that a service has written to its data folder, newest first; it may be running meanwhile. */
export function newestMails(dataFolder: string, recipient?: string, count = 5): SentMail[] {
  const file = join(dataFolder, 'quenzo.sqlite')
  if (!existsSync(file)) return []
  const database = new DatabaseSync(file, { readOnly: true })
  try {
    return database
      .prepare(
        'SELECT recipient, subject, text, createdAt FROM outbox WHERE recipient = ifnull(?, recipient) ORDER BY id DESC LIMIT ?',
      )
      .all(recipient ?? null, count)
      .map((row) => ({
        recipient: String(row.recipient),
        subject: String(row.subject),
        text: String(row.text),
        createdAt: Number(row.createdAt),
      }))
  } finally {
    database.close()
  }
}
