import { setTimeout } from 'node:timers/promises'
import { createTransport } from 'nodemailer'
import { nowhere } from '../../src/contracts/accounts/mailAddress.ts'
import { withDiskReserve } from '../database/diskReserve.ts'
import type { Database } from '../database/openDatabase.ts'
import { isThisMachine } from '../http/isThisMachine.ts'
import type { MailSettings } from '../settings.ts'
import { linkLife, type Mail } from './outbox.ts'

/** Milliseconds until the outbox is read again, and until a mail is tried again. */
const [pause, pauseAfterFailure] = [2_000, 60_000]

function openTransport({ server, from }: MailSettings) {
  const { hostname, password } = new URL(server)
  const isLocal = isThisMachine(hostname)
  return createTransport(
    {
      url: server,
      // Without encryption, others on the way could read the password.
      requireTLS: !isLocal && password !== '',
      // Debian's mail servers come with a certificate that nobody has signed.
      tls: { rejectUnauthorized: !isLocal },
      connectionTimeout: 20_000,
      socketTimeout: 60_000,
    },
    { from },
  )
}

/** Sends the mails in the outbox, also those that an earlier run has left there. Returns a function that stops it. */
export function sendMails(database: Database, settings: MailSettings): () => Promise<void> {
  const transport = openTransport(settings)
  const stopping = new AbortController()
  const { signal } = stopping
  /** When mails were tried last. */
  const tried = new Map<number, number>()

  /** Returns whether this was the last try. */
  async function send({ recipient, subject, text }: Mail): Promise<boolean> {
    try {
      await transport.sendMail({ to: recipient, subject, text, signal })
      return true
    } catch (error) {
      if (signal.aborted) return false
      const { permanent, command = '' } = error as { permanent?: boolean; command?: string }
      // A wrong password or sender is corrected in the settings, and then the mail can go.
      const isFinal = permanent === true && !/^(AUTH|MAIL)/.test(command)
      // Mail servers may quote the mail, whose link would sign its reader in.
      const reason = String(error).replaceAll(/https?:\S+/g, '…')
      console.error(`A mail to ${recipient} was not sent${isFinal ? '' : ' yet'}. ${reason}`)
      return isFinal
    }
  }

  async function sendAll() {
    const mails = await database
      .selectFrom('outbox')
      .select(['id', 'recipient', 'subject', 'text'])
      .where('isDone', '=', 0)
      .where('createdAt', '>', Date.now() - linkLife)
      .where('recipient', 'not like', `%${nowhere}`)
      .execute()
    for (const { id, ...mail } of mails) {
      if (Date.now() - (tried.get(id) ?? 0) < pauseAfterFailure) continue
      tried.set(id, Date.now())
      const isDone = await send(mail)
      const mark = () => database.updateTable('outbox').set({ isDone: 1 }).where('id', '=', id).execute()
      // On a full disk, the mail would otherwise be sent again each minute.
      if (isDone) await withDiskReserve(mark)
    }
  }

  async function run() {
    while (!signal.aborted) {
      await sendAll().catch(console.error)
      await setTimeout(pause, undefined, { signal }).catch(() => {})
    }
  }
  const running = run()
  return () => {
    stopping.abort()
    return running
  }
}
