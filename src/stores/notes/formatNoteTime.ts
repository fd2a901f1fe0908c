import type { Time } from '../../contracts/notes/note.ts'
import { formatTime } from '../../texts/dates/formatTime.ts'
import { RootStore } from '../RootStore.ts'
import { QuenzoStore } from './QuenzoStore.ts'

/** Formats the creation or update time of a note, whichever the user's settings sort notes by. */
export function formatNoteTime(createdAt?: Time | null, updatedAt?: Time | null): string {
  const config = RootStore.Get(QuenzoStore).config.value ?? {}
  return formatTime(config.isOrderByCreateTime ? createdAt : updatedAt, config)
}
