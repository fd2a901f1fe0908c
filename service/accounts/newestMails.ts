import { readDataFolder } from '../database/readDataFolder.ts'
import type { Mail } from './outbox.ts'

interface SentMail extends Mail {
  createdAt: number
}

/** The mails that a service has written to its data folder, newest first. */
export const newestMails = (dataFolder: string, recipient?: string, count = 5): SentMail[] =>
  readDataFolder(
    dataFolder,
    'SELECT recipient, subject, text, createdAt FROM outbox WHERE recipient = ifnull(?, recipient) ORDER BY id DESC LIMIT ?',
    recipient ?? null,
    count,
  ).map((row) => ({
    recipient: String(row.recipient),
    subject: String(row.subject),
    text: String(row.text),
    createdAt: Number(row.createdAt),
  }))
