import type { Time } from '../../contracts/notes/note.ts'
import { formatTime } from '../../texts/dates/formatTime.ts'
import { userSettings } from '../user/userSettings.ts'

/** Formats the creation or update time of a note, whichever the user's settings sort notes by. */
export function formatNoteTime(createdAt?: Time | null, updatedAt?: Time | null): string {
  const config = userSettings.value ?? {}
  return formatTime(config.isOrderByCreateTime ? createdAt : updatedAt, config)
}
