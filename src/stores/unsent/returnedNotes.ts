import type { Note, NoteKind } from '../../contracts/notes/note.ts'
import { hasLines } from '../../platform/hasLines.ts'
import { isRevision } from '../../platform/isRevision.ts'
import { sleep } from '../../platform/sleep.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { isNotFound } from '../../transport/isNotFound.ts'
import { afterChanges } from '../../transport/notes/inTurn.ts'
import { changeNote, convertNote, trashNote, updateNote } from '../../transport/notes/noteChanges.ts'
import { ownedByWindow, removeOwned } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** Milliseconds. Meanwhile the text is not visible. */
const arrivalTimeout = 4000

/** Milliseconds. A page that is being left is gone by then. */
const pause = 1000

/** What was sent under an id. */
export interface Attempt {
  id: string
  content: string
  attachments: DraftAttachment[]
}

/** A new note as it was sent last, with all earlier attempts. */
export interface Sent extends Attempt {
  kind?: NoteKind
  attempts?: Attempt[]
}

type Written = Omit<Attempt, 'id'>

const attemptsOf = (window?: string) =>
  new StorageListState<Attempt>({
    ...ownedByWindow('returnedNotes', window),
    example: { id: '', content: '', attachments: [] },
  })
const storage = attemptsOf()

/**
 * Notes that went back to the composer of this window because no answer came. The service may have them all the same: sent again
 * under a new id, they would be there twice.
 */
export const returnedNotes = {
  load: () => storage.load(),

  /** A note that was ticked meanwhile was sent with several texts under its id. */
  add({ id, content, attachments }: Attempt) {
    const sent = { id, content, attachments }
    const isKnown = storage.list.some((attempt) => attempt.id === id && isSameNote(attempt, sent))
    if (!isKnown) storage.push(sent)
  },

  /** Returns them for the next note that is sent, and forgets them. A closed window leaves them with its words. */
  take(window?: string): Attempt[] {
    const attempts = window === undefined ? storage : attemptsOf(window)
    const taken = attempts.list
    attempts.clear()
    return taken
  },

  /**
   * Forgets them once the composer has nothing of them any more. People empty it when they see the note in their list, and what
   * they write next must not replace that note.
   */
  compareWith(composed: Written) {
    const { list } = storage
    if (list.length > 0 && !list.some((attempt) => isLeft(attempt, composed))) storage.clear()
  },

  /** Removes those of all windows. */
  clear() {
    storage.clear()
    removeOwned('returnedNotes')
  },
}

export const isSameNote = (one: Written, other: Written) =>
  one.content === other.content && fileIds(one).join() === fileIds(other).join()

const fileIds = ({ attachments }: Written) => attachments.flatMap(({ attachmentId }) => attachmentId ?? [])

/** A picture that was deleted from the text is still among the files of the composer. */
const isLeft = (attempt: Written, { content, attachments }: Written) =>
  hasWords(content, attempt.content) ||
  attachments.some(
    ({ attachmentId = '', path }) =>
      fileIds(attempt).includes(attachmentId) && (content.includes(path) || !attempt.content.includes(path)),
  )

/** Share of a note that a correction leaves. "Buy milk" and "Buy bread" have half in common, and one must not replace the other. */
const leftByCorrection = 3 / 4

/** Whether a text has the words of an earlier one, as they were or corrected. Half may be missing while people type it anew. */
export const hasWords = (text: string, earlier: string, share = 1 / 2) =>
  earlier !== '' && (isRevision(wordsOf(earlier) || earlier, wordsOf(text), share) || text.includes(earlier))

/** Without tags and the signs of lists, which different notes have in common. */
const wordsOf = (text: string) => text.replace(/^\s*(?:[-*+]|\d+[.)]) (?:\[[ x]\] )?|#\S+/gm, '').trim()

/** Whether the service has a note whose answer did not come. */
export async function hasArrived(sent: Sent): Promise<boolean> {
  const [arrived, ...others] = await findArrived(sent)
  if (arrived) {
    const { content, attachments } = arrived
    const hasFiles = fileIds(sent).every((file) => attachments.some(({ id }) => id === file))
    return content === sent.content && hasFiles && others.length === 0
  }
  const note = await readNote(sent.id)
  // What was deleted before the words were sent again does not count.
  return note !== undefined && !(note.trashed && sent.attempts?.length)
}

/**
 * Whether the service has the note although the response was lost, by a network error or because the page is unloading,
 * which aborts all requests first.
 */
export async function arrivesSoon(sent: Sent): Promise<boolean> {
  // In Safari, this request is aborted too when people leave the page, and the words would be in the composer besides the list.
  const arrival = hasArrived(sent)
    .catch(() => sleep(pause).then(() => hasArrived(sent)))
    .catch(() => false)
  return (await Promise.race([arrival, sleep(arrivalTimeout)])) === true
}

/**
 * Finds what the service has from earlier attempts: first the note that goes on as the one which is sent, then others that
 * are part of it now. A file that a note has in common with it is a better sign than similar words.
 */
async function findArrived(sent: Sent): Promise<Note[]> {
  const { content, attempts = [] } = sent
  if (attempts.length === 0) return []
  const found = await unchangedNotes(sent)
  const hasFile = ({ attachments }: Note) => attachments.some(({ id }) => fileIds(sent).includes(id))
  const isCorrected = (note: Note) =>
    [note, ...attempts.filter(({ id }) => id === note.id)].some((one) =>
      hasWords(content, one.content, leftByCorrection),
    )
  const arrived = found.find(hasFile) ?? found.find(isCorrected)
  if (!arrived) return []
  return [arrived, ...found.filter((note) => note !== arrived && (hasFile(note) || isWithin(note, sent)))]
}

/** Whether what is sent has the words of a note, or nothing is left in it: its files may have moved before. */
const isWithin = ({ content, attachments }: Note, sent: Sent) =>
  content === '' ? attachments.length === 0 : hasLines(sent.content, content)

/**
 * Saves what is sent, as the note that has arrived before if there is one. Several may have come back and be one text now: the
 * others move into the recycle bin, or their words would be there twice.
 */
export const joinArrived: typeof joinFound = (...sending) =>
  joinFound(...sending).catch((error) => {
    if (errorCode(error) !== 'CONFLICT') throw error
    // Another device has just changed what had arrived. That is a note of its own now.
    return joinFound(...sending)
  })

async function joinFound(sent: Sent, save: (arrived?: Note) => Promise<Note>): Promise<Note> {
  const [arrived, ...others] = await findArrived(sent)
  const rest: Note[] = []
  for (const other of others) rest.push(await withoutFiles(other, sent))
  const saved = await save(arrived && (await withKind(arrived, sent)))
  // Only now: until then, their words are nowhere else.
  for (const other of rest) {
    if (isWithin(other, sent)) await changeNote(trashNote, { id: other.id }, { quiet: true })
  }
  return saved
}

/** People may have made a short note a long one since it came back. */
const withKind = async (arrived: Note, { kind = arrived.type }: Sent): Promise<Note> =>
  arrived.type === kind ? arrived : changeNote(convertNote, { id: arrived.id, toType: kind }, { quiet: true })

/** Takes the files of what is sent off another note: the service gives no note those that another one has. */
async function withoutFiles(note: Note, sent: Sent): Promise<Note> {
  const { id, version, attachments } = note
  const kept = attachments.filter((file) => !fileIds(sent).includes(file.id))
  if (kept.length === attachments.length) return note
  const attachmentIds = kept.map((file) => file.id)
  const change = { id, baseVersion: version, onlyIfCurrent: true, attachmentIds }
  return changeNote(updateNote, change, { quiet: true })
}

/** Moves what has arrived of a note into the recycle bin. */
export async function trashArrived(sent: Sent) {
  for (const { id } of await unchangedNotes(sent)) await apiClient.note.trash.mutate({ id })
}

/** Returns what the service has of a note, unless it was changed or deleted there since. */
async function unchangedNotes({ attempts = [], ...last }: Sent): Promise<Note[]> {
  const sent = [...attempts, last]
  // Sent again unchanged, a note keeps its id.
  const notes = await Promise.all([...new Set(sent.map(({ id }) => id))].map(readNote))
  // A later attempt may have changed the note of the first, and lost its answer too.
  const isUnchanged = ({ trashed, content }: Note) =>
    !trashed && sent.some((other) => other.content === content)
  return notes.flatMap((note) => (note && isUnchanged(note) ? note : []))
}

/** Waits for an upload that is still on its way. */
const readNote = (id: string) =>
  afterChanges(id, () => apiClient.note.get.query({ id })).catch((error: unknown) => {
    if (!isNotFound(error)) throw error
  })
