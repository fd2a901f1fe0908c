import './notices.css'
import { isReadByOthers } from '../../contracts/notes/isReadByOthers.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

/** A quiet line above a note that others read: what is sent is public at once. */
export function ReadersNotice({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  if (!isReadByOthers(note)) return null
  return (
    <p className="readers-notice">
      <IconlyFlatIcon name={note.publishedAt ? 'home' : 'eye'} width={16} />
      {t('others-read-changes')}
    </p>
  )
}
