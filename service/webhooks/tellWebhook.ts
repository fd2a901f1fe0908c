/*
 * Posts events about notes and comments to the address that the note's owner has stored, provided
 * that the owner is an administrator. `reporting` waits for a change and passes the id to
 * `tellWebhook`, which starts `send` in the background and turns its failure into a warning. The
 * note is read when the event is sent, so a later change may already show in it.
 */
import { isAdministrator } from '../accounts/administrators.ts'
import type { Database } from '../database/openDatabase.ts'
import { readStored } from '../database/readStored.ts'
import { fetchOutside } from '../http/mayBeCalled.ts'
import { readNote } from '../notes/readNotes.ts'
import type { Settings } from '../settings.ts'

type WebhookEvent = 'note.created' | 'note.updated' | 'note.trashed' | 'comment.created'

interface Installation {
  database: Database
  settings: Pick<Settings, 'allowsPrivateAddresses'>
}

const timeLimit = 5_000

/** Sends an event to the webhook of the note's owner. Fire and forget: no retries, and callers don't wait. */
export function tellWebhook(installation: Installation, event: WebhookEvent, noteId: string): void {
  send(installation, event, noteId).catch((error) =>
    console.warn('A webhook was not reached:', error.message),
  )
}

/** Sends an event after a successful change of a note. */
export async function reporting<Changed extends { id: string }>(
  installation: Installation,
  event: WebhookEvent,
  change: Promise<Changed>,
): Promise<Changed> {
  // A change that fails throws here, so its caller gets the error and no event goes out.
  const note = await change
  tellWebhook(installation, event, note.id)
  return note
}

async function send({ database, settings }: Installation, event: WebhookEvent, noteId: string) {
  const webhook = await database
    .selectFrom('config')
    .innerJoin('note', 'note.ownerId', 'config.ownerId')
    .select(['config.ownerId', 'valueJson'])
    .where('note.id', '=', noteId)
    .where('key', '=', 'webhookEndpoint')
    .executeTakeFirst()
  const endpoint = webhook && readStored(webhook.valueJson)
  if (!endpoint || typeof endpoint !== 'string') return
  if (!(await isAdministrator(database, webhook.ownerId))) return
  // Takes the password out, so that the body carries the note without it.
  const { sharePassword, ...note } = await readNote(database, webhook.ownerId, noteId)
  const response = await fetchOutside(settings)(endpoint, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ event, note }),
    signal: AbortSignal.timeout(timeLimit),
  })
  // Only the delivery matters, and cancelling the unread body releases the connection.
  await response.body?.cancel()
}
