import { observer } from 'mobx-react-lite'
import type { Note } from '../../../contracts/notes/note.ts'
import { hasUnsentWords } from '../../../notes/card/unsentWords.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'

/** Tells the owner that the editor holds words which are not in the post. */
export const UnsentPostMark = observer(function UnsentPostMark({ note }: { note: Note }) {
  const { t } = useTranslation()
  return hasUnsentWords(note) && <span className="text-warning">{t('unsent-words')}</span>
})
