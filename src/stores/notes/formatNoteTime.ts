import type { Time } from '../../contracts/note.ts'
import { RootStore } from '../RootStore.ts'
import { formatTime } from '../time/formatTime.ts'
import { QuenzoStore } from './QuenzoStore.ts'

/** The time of a note that the user's settings order notes by, in the form that they want. */
export function formatNoteTime(createdAt?: Time | null, updatedAt?: Time | null): string {
  const config = RootStore.Get(QuenzoStore).config.value ?? {}
  return formatTime(config.isOrderByCreateTime ? createdAt : updatedAt, config)
}
