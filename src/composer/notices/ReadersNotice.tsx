import './notices.css'
import { useQuery } from '@tanstack/react-query'
import { isReadByOthers } from '../../contracts/notes/isReadByOthers.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

/** A quiet line above a note that others read: what is sent is public at once. */
export function ReadersNotice({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  // It may be shared, or withdrawn, while the editor is open.
  const { data, isFetchedAfterMount } = useQuery(
    useApi().note.get.queryOptions({ id: note.id }, { staleTime: 0, refetchOnWindowFocus: true }),
  )
  const latest = isFetchedAfterMount && data ? data : note
  if (!isReadByOthers(latest)) return null
  return (
    <p className="readers-notice">
      <IconlyFlatIcon name={latest.publishedAt ? 'home' : 'eye'} width={16} />
      {t('others-read-changes')}
    </p>
  )
}
