import { observer } from 'mobx-react-lite'
import { hasFilesLeft } from '../../composer/filesLeft.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { editNote } from './editNote.ts'
import { hasUnsentWords } from './unsentWords.ts'

/** Says that this device has changes of a note that were not sent. A click opens them. */
export const UnsentMark = observer(function UnsentMark({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  if (!hasUnsentWords(note) && !hasFilesLeft(note.id)) return null
  return (
    <button
      type="button"
      className="unsent-mark"
      onClick={(event) => {
        event.stopPropagation()
        editNote(note)
      }}
    >
      {t('unsent-words')}
    </button>
  )
})
