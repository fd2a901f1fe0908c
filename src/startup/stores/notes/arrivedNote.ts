import type { Note } from '../../contracts/note.ts'
import { serviceApi } from '../serviceApi.ts'
import type { DraftAttachment } from './noteDrafts.ts'

/** A note as it left the device. */
interface Sent {
  /** Milliseconds since 1970. */
  sentAt: number
  content: string
  attachments: DraftAttachment[]
}

/** How far the clocks of a device and the service are usually apart, in milliseconds. */
const clockDifference = 5 * 60 * 1000

/** Whether a note of the service is the one that was sent. */
export function isArrived({ content, attachments, sentAt }: Sent, note: Note): boolean {
  const ids = new Set(note.attachments.map(({ id }) => id))
  return (
    note.content === content &&
    new Date(note.createdAt).getTime() > sentAt - clockDifference &&
    attachments.every(({ attachmentId }) => attachmentId !== undefined && ids.has(attachmentId))
  )
}

/** The note that the service made of one whose answer never came. */
export async function arrivedNote(sent: Sent): Promise<Note | undefined> {
  const { items } = await serviceApi.note.list.query({ sortBy: 'createdAt', limit: 20 })
  return items.find((note) => isArrived(sent, note))
}
