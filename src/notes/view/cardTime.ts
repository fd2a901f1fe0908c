import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { currentNoteListKey } from '../../stores/frame/noteListPaths.ts'
import { resolveViewSettings, type ViewKind } from './viewSettings.ts'

/** The time that a note's card shows, by which the current list is sorted. */
export function cardTime(note: LegacyNote, config: UserConfig | null) {
  return resolveViewSettings(config, kindOf(note)).isOrderByCreateTime ? note.createdAt : note.updatedAt
}

function kindOf({ type, isRecycle }: LegacyNote): ViewKind {
  if (isRecycle) return 'trash'
  if (currentNoteListKey() === 'all') return 'all'
  return type === NoteType.NOTE ? 'note' : 'quenzo'
}
