import { observer } from 'mobx-react-lite'
import { type LegacyNote, NoteType } from '../../contracts/legacyNote.ts'
import type { UserConfig } from '../../contracts/userConfig.ts'
import { currentNoteListKey } from '../../stores/frame/noteListPaths.ts'
import { formatTime } from '../../stores/time/formatTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ShowEditTimeModel } from '../dialogs/ShowEditTimeModel.tsx'
import { selectNote } from '../menu/noteMenu.ts'
import { resolveViewSettings } from '../view/viewSettings.ts'

interface NoteTimeProps {
  note: LegacyNote
  config: UserConfig | null
  /** It can only be read. */
  isShareMode: boolean
}

/** The time by which the note's list is ordered. A click changes it. */
export const NoteTime = observer(function NoteTime({ note, config, isShareMode }: NoteTimeProps) {
  const { t } = useTranslation()
  const { type, createdAt, updatedAt } = note
  const kind = currentNoteListKey() === 'all' ? 'all' : type === NoteType.NOTE ? 'note' : 'quenzo'
  const time = resolveViewSettings(config, kind).isOrderByCreateTime ? createdAt : updatedAt
  const date = new Date(time)
  // Notes that came from elsewhere may have a time that is none.
  const dateTime = Number.isNaN(date.getTime()) ? undefined : date.toISOString()
  const shown = <time dateTime={dateTime}>{formatTime(time, config ?? undefined)}</time>
  if (isShareMode) return shown
  return (
    <button
      type="button"
      className="note-time"
      aria-description={t('edit-time')}
      data-tooltip={t('edit-time')}
      onClick={(event) => {
        event.stopPropagation()
        selectNote(note)
        ShowEditTimeModel()
      }}
    >
      {shown}
    </button>
  )
})
