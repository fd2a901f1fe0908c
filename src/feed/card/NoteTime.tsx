import { type LegacyNote, NoteType } from '../../startup/contracts/legacyNote.ts'
import type { UserConfig } from '../../startup/contracts/userConfig.ts'
import { currentNoteListKey } from '../../startup/stores/frame/noteListPaths.ts'
import { formatTime } from '../../startup/stores/time/formatTime.ts'
import { resolveViewSettings } from '../view/viewSettings.ts'

interface NoteTimeProps {
  note: LegacyNote
  config: UserConfig | null
}

/** The time by which the note's list is ordered. */
export function NoteTime({ note: { type, createdAt, updatedAt }, config }: NoteTimeProps) {
  const kind = currentNoteListKey() === 'all' ? 'all' : type === NoteType.NOTE ? 'note' : 'quenzo'
  const time = resolveViewSettings(config, kind).isOrderByCreateTime ? createdAt : updatedAt
  return <time dateTime={new Date(time).toISOString()}>{formatTime(time, config ?? undefined)}</time>
}
