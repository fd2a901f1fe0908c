import type { Note } from '../../contracts/notes/note.ts'
import { hasLines } from '../../platform/hasLines.ts'
import { isRevision } from '../../platform/isRevision.ts'
import { isOpenElsewhere, windowId } from '../../platform/windowLock.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { isNotFound } from '../../transport/isNotFound.ts'
import { afterChanges } from '../../transport/notes/inTurn.ts'
import { changeNote, trashNote } from '../../transport/notes/noteChanges.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** What was sent under an id. */
export interface Attempt {
  id: string
  content: string
  attachments: DraftAttachment[]
}

/** A new note as it was sent last, with all earlier attempts. */
export interface Sent extends Pick<Attempt, 'id' | 'content'> {
  attempts?: Attempt[]
}

/** With the window whose composer has the text. Older clients stored none. */
const storage = new StorageListState<Attempt & { window?: string }>({
  ...owned('returnedNotes'),
  example: { id: '', content: '', attachments: [] },
})

/**
 * Notes that went back to the composer because no answer came. The service may have them all the same: sent again under a
 * new id, they would be there twice.
 */
export const returnedNotes = {
  load: () => storage.load(),

  add({ id, content, attachments }: Attempt) {
    const isKnown = storage.list.some((attempt) => attempt.id === id)
    if (!isKnown) storage.push({ id, content, attachments, window: windowId })
  },

  /** Returns them for the next note that is sent, and forgets them. Those of other open windows stay theirs. */
  take(): Attempt[] {
    storage.refresh()
    const others = storage.list.filter(({ window }) => isOpenElsewhere(window))
    const taken = storage.list.filter((attempt) => !others.includes(attempt))
    if (taken.length > 0) storage.save(others)
    return taken
  },

  /** Removes those of all windows. */
  clear: () => storage.clearAll(),
}

export const isSameNote = (one: Omit<Attempt, 'id'>, other: Omit<Attempt, 'id'>) =>
  one.content === other.content && idsOf(one) === idsOf(other)

const idsOf = ({ attachments }: Omit<Attempt, 'id'>) =>
  attachments.map(({ attachmentId }) => attachmentId).join()

/** Whether the service has a note whose answer did not come. */
export async function hasArrived(sent: Sent): Promise<boolean> {
  const arrived = await findArrived(sent)
  if (arrived) return arrived.content === sent.content
  const note = await readNote(sent.id)
  // What was deleted before the words were sent again does not count.
  return note !== undefined && !(note.trashed && sent.attempts?.length)
}

/** Finds the note that the service has from an earlier attempt, perhaps with other words. */
export async function findArrived(sent: Sent): Promise<Note | undefined> {
  if (!sent.attempts?.length) return undefined
  for await (const { note, firstText } of unchangedNotes(sent)) {
    const isWithin = (text: string) => isRevision(text, sent.content) || hasLines(sent.content, text)
    if ([firstText, note.content].some(isWithin)) return note
  }
  return undefined
}

/**
 * Finds the note that takes the words which are sent again. Several may have come back and be one text now: the others move
 * into the recycle bin, or their words would be there twice.
 */
export async function joinArrived(sent: Sent): Promise<Note | undefined> {
  const arrived = await findArrived(sent)
  if (!arrived) return undefined
  for await (const { note } of unchangedNotes(sent)) {
    const isOther = note.id !== arrived.id && hasLines(sent.content, note.content)
    if (isOther) await changeNote(trashNote, { id: note.id }, { quiet: true })
  }
  return arrived
}

/** Moves what has arrived of a note into the recycle bin. */
export async function trashArrived(sent: Sent) {
  for await (const { note } of unchangedNotes(sent)) await apiClient.note.trash.mutate({ id: note.id })
}

/** Yields what the service has of a note, unless it was changed or deleted there since. */
async function* unchangedNotes({ id, content, attempts = [] }: Sent) {
  const isAmongThem = attempts.some((attempt) => attempt.id === id)
  const sent = isAmongThem ? attempts : [...attempts, { id, content }]
  for (const attempt of sent) {
    const note = await readNote(attempt.id)
    // A later attempt may have changed the note of the first, and lost its answer too.
    const isUnchanged = note && !note.trashed && sent.some((other) => other.content === note.content)
    if (isUnchanged) yield { note, firstText: attempt.content }
  }
}

/** Waits for an upload that is still on its way. */
const readNote = (id: string) =>
  afterChanges(id, () => apiClient.note.get.query({ id })).catch((error: unknown) => {
    if (!isNotFound(error)) throw error
  })
