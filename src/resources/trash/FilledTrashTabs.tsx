import type { TrashTab } from '../../stores/frame/trashTab.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'
import { useInfiniteNoteList } from '../../transport/notes/useNoteLists.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { useAttachmentList } from '../data/useAttachmentList.ts'
import { useAppDataTrash } from './appDataTrash.ts'

interface FilledTrashTabsProps {
  tabs: readonly { key: TrashTab; label: string }[]
  /** The list of the deleted notes. */
  query: NoteListQuery
  current: TrashTab
  onChoose: (tab: TrashTab) => void
}

/** Leads from an empty tab of the recycle bin to those that hold something. */
export function FilledTrashTabs({ tabs, query, current, onChoose }: FilledTrashTabsProps) {
  const { t } = useTranslation()
  const notes = useInfiniteNoteList(query).data?.pages[0]?.items.length
  const apps = useAppDataTrash().data?.pages[0]?.items.length
  const resources = useAttachmentList({ trashed: true }).data?.pages[0]?.items.length
  const counts = { notes, apps, resources }
  const filled = tabs.filter(({ key }) => counts[key])
  if (counts[current] !== 0 || filled.length === 0) return null
  return (
    <p className="flex flex-wrap items-center gap-2 pt-4 text-sm">
      {t('more-in-other-trash')}
      {filled.map(({ key, label }) => (
        <Button key={key} size="sm" onClick={() => onChoose(key)}>
          {t(label)}
        </Button>
      ))}
    </p>
  )
}
