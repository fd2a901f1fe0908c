import type { Note } from '../../contracts/note.ts'
import { serviceApi } from '../serviceApi.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** A note as it left the device. */
interface Sent {
  /** Milliseconds since 1970. */
  sentAt: number
  content: string
  attachments: DraftAttachment[]
  /** Ids of notes with the same words that were there before. */
  earlier?: string[]
}

/** The ids of the notes that the service made of what this page has sent. */
const matched = new Set<string>()

/** The service has answered with this note: it is not what became of another one with the same words. */
export const matchNote = ({ id }: Pick<Note, 'id'>) => void matched.add(id)

/** How far the clocks of a device and the service are usually apart, in milliseconds. */
const clockDifference = 5 * 60 * 1000

/** Whether a note of the service is the one that was sent. */
function isArrived({ content, attachments, sentAt, earlier = [] }: Sent, note: Note): boolean {
  const ids = new Set(note.attachments.map(({ id }) => id))
  return (
    note.content === content &&
    !earlier.includes(note.id) &&
    !matched.has(note.id) &&
    new Date(note.createdAt).getTime() > sentAt - clockDifference &&
    attachments.every(({ attachmentId }) => attachmentId !== undefined && ids.has(attachmentId))
  )
}

/** The note that the service made of one whose answer never came. */
export async function arrivedNote(sent: Sent): Promise<Note | undefined> {
  const { items } = await serviceApi.note.list.query({ sortBy: 'createdAt', limit: 20 })
  const arrived = items.find((note) => isArrived(sent, note))
  if (arrived) matchNote(arrived)
  return arrived
}
