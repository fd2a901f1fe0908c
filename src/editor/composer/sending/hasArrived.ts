import { later } from '../../../platform/later.ts'
import { arrivedNote } from '../../../stores/notes/arrivedNote.ts'

/** Milliseconds. The words are out of sight until this is known. */
const patience = 4000

/**
 * Whether the service has a note though its answer got lost: on the way, or because the page is just being left, which
 * ends all requests and then, a moment later, the page.
 */
export async function hasArrived(note: Parameters<typeof arrivedNote>[0]): Promise<boolean> {
  const tooLate = later(patience)
  try {
    return Boolean(await Promise.race([arrivedNote(note), tooLate]))
  } catch {
    return false
  }
}
