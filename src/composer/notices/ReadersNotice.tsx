import './notices.css'
import { observer } from 'mobx-react-lite'
import { isReadByOthers } from '../../contracts/notes/isReadByOthers.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

/** A quiet line above a note that others read: what is sent is public at once. */
export const ReadersNotice = observer(function ReadersNotice({ note: opened }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const { curSelectedNote } = RootStore.Get(QuenzoStore)
  // It may have been shared since the editor has opened, or be no longer.
  const note = curSelectedNote?.id === opened.id ? curSelectedNote : opened
  if (!isReadByOthers(note)) return null
  return (
    <p className="readers-notice">
      <IconlyFlatIcon name={note.publishedAt ? 'home' : 'eye'} width={16} />
      {t('others-read-changes')}
    </p>
  )
})
