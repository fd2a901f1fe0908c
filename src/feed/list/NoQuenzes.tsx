import { NOTE_LIST_KEYS } from '../../stores/frame/noteListPaths.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useNoteList } from '../../transport/notes/useNoteLists.ts'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { PageLink } from '../../ui/controls/PageLink.tsx'

/** Shown in place of short notes. After an import, people may have long ones only, which seem lost here. */
export function NoQuenzes() {
  const { t } = useTranslation()
  const { data: notes = [] } = useNoteList({ type: 'NOTE', limit: 1 })
  if (notes.length === 0) return <LoadingEmptyState isEmpty />
  return (
    <div className="feed-failure">
      <p role="status">{t('notes-are-on-their-page')}</p>
      <PageLink to={NOTE_LIST_KEYS.notes} className="button" data-variant="secondary" data-size="md">
        {t('open')}
      </PageLink>
    </div>
  )
}
