import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { currentNoteListKey } from '../../stores/frame/noteListPaths.ts'
import { resolveViewSettings } from './viewSettings.ts'

/** The time that a note's card shows, by which the current list is sorted. */
export function cardTime({ type, createdAt, updatedAt }: LegacyNote, config: UserConfig | null) {
  const kind = currentNoteListKey() === 'all' ? 'all' : type === NoteType.NOTE ? 'note' : 'quenzo'
  return resolveViewSettings(config, kind).isOrderByCreateTime ? createdAt : updatedAt
}
