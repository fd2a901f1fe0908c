import type { Note } from '../../contracts/notes/note.ts'
import { apiClient } from '../../transport/apiClient.ts'
import type { DraftAttachment } from './noteDrafts.ts'

interface SentContent {
  /** Milliseconds since 1970. */
  sentAt: number
  content: string
  attachments: DraftAttachment[]
}

/**
 * Finds the note that the service created from a request whose response was lost, so that the note is not created
 * twice.
 */
export async function findSentNote(sent: SentContent): Promise<Note | undefined> {
  const { items } = await apiClient.note.list.query({ sortBy: 'createdAt', limit: 20 })
  const found = items.find((note) => isMatch(sent, note))
  if (found) markConfirmed(found)
  return found
}

/** Ids of notes that are known to come from a certain request. */
const confirmed = new Set<string>()

/** Excludes a note from later searches: it belongs to a request that was answered. */
export const markConfirmed = ({ id }: Pick<Note, 'id'>) => void confirmed.add(id)

/** Milliseconds by which the clocks of device and service may differ. */
const clockTolerance = 5 * 60 * 1000

function isMatch({ content, attachments, sentAt }: SentContent, note: Note): boolean {
  const ids = new Set(note.attachments.map(({ id }) => id))
  return (
    note.content === content &&
    !confirmed.has(note.id) &&
    new Date(note.createdAt).getTime() > sentAt - clockTolerance &&
    attachments.every(({ attachmentId }) => attachmentId !== undefined && ids.has(attachmentId))
  )
}
