import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { currentNoteListKey } from '../../stores/frame/noteListPaths.ts'
import { resolveViewSettings, type ViewKind, viewKindOf } from './viewSettings.ts'

/** The time that a note's card shows, by which the current list is sorted. */
export function cardTime(note: LegacyNote, config: UserConfig | null) {
  return resolveViewSettings(config, kindOf(note)).isOrderByCreateTime ? note.createdAt : note.updatedAt
}

function kindOf({ type, isRecycle }: LegacyNote): ViewKind {
  if (isRecycle) return 'trash'
  const list = currentNoteListKey()
  // Lists of both kinds.
  if (list === 'all' || list === 'archived') return viewKindOf(list)
  return type === NoteType.NOTE ? 'note' : 'quenzo'
}
