import type { Note } from '../../contracts/notes/note.ts'
import { isRevision } from '../../platform/isRevision.ts'
import { isOpenElsewhere, windowId } from '../../platform/windowLock.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { isNotFound } from '../../transport/isNotFound.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { StorageListState } from '../state/StorageListState.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** What was sent under an id. */
export interface Attempt {
  id: string
  content: string
  attachments: DraftAttachment[]
}

interface Sent extends Pick<Attempt, 'id' | 'content'> {
  attempts?: Attempt[]
}

/** With the window whose composer has the text. Older clients stored none. */
const storage = new StorageListState<Attempt & { window?: string }>(owned('returnedNotes'))

/**
 * Notes that went back to the composer because no answer came. The service may have them all the same: sent again under a
 * new id, they would be there twice.
 */
export const returnedNotes = {
  load: () => storage.load(),

  add: ({ id, content, attachments }: Attempt) =>
    storage.push({ id, content, attachments, window: windowId }),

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
export async function hasArrived({ id, content, attempts = [] }: Sent): Promise<boolean> {
  return Boolean(await readNote(id)) || (await findArrived(attempts, content))?.content === content
}

/** Finds the note that the service has from an earlier attempt to send this text. */
export async function findArrived(attempts: Attempt[], content: string): Promise<Note | undefined> {
  // A later attempt may have changed the note of the first, and lost its answer too.
  const sentTexts = [content, ...attempts.map((attempt) => attempt.content)]
  for (const { id } of attempts) {
    const note = await readNote(id)
    const isUntouched = note && !note.trashed && sentTexts.includes(note.content)
    if (isUntouched && isRevision(note.content, content)) return note
  }
  return undefined
}

const readNote = (id: string) =>
  apiClient.note.get.query({ id }).catch((error: unknown) => {
    if (!isNotFound(error)) throw error
  })
