import { NOTE_LIST_KEYS } from '../../stores/frame/noteListPaths.ts'
import { listFilter } from '../../stores/notes/listFilter.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useNoteList } from '../../transport/notes/useNoteLists.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'

/** Shown in place of the notes with a tag. They may all be in the archive, and seem lost here. */
export function NoTaggedNotes({ tagPath }: { tagPath: string }) {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  const { data: archived = [] } = useNoteList({ tagPath, archived: true, limit: 1 })
  // Once the tag is renamed, the old address would look as if all notes were gone.
  const messageOf = (value: string) => t('label-and-value', { label: `#${tagPath}`, value })
  if (archived.length === 0) {
    return <LoadingEmptyState isEmpty emptyMessage={messageOf(t('no-notes-found'))} />
  }
  const openArchive = () => {
    listFilter.set({ tagPaths: [tagPath] })
    void navigate(NOTE_LIST_KEYS.archived)
  }
  return (
    <div className="feed-failure">
      <p role="status">{messageOf(t('archived'))}</p>
      <Button onClick={openArchive}>{t('open')}</Button>
    </div>
  )
}
