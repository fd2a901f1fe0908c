import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { Note } from '../../../contracts/notes/note.ts'
import { hasUnsentWords } from '../../../notes/card/unsentWords.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { loadOwnDrafts } from './loadOwnDrafts.ts'

interface UnsentPostMarkProps {
  note: Note
  onEdit: () => void
}

/** Tells the owner that the editor holds words which are not in the post. */
export const UnsentPostMark = observer(function UnsentPostMark({ note, onEdit }: UnsentPostMarkProps) {
  const { t } = useTranslation()
  useEffect(() => {
    loadOwnDrafts().catch((error) => console.error('The drafts were not loaded:', error))
  }, [])
  return (
    hasUnsentWords(note) && (
      <button type="button" className="unsent-post" onClick={onEdit}>
        {t('unsent-words')}
      </button>
    )
  )
})
