import './trash.css'
import { useLocation } from 'react-router'
import { showDeleteNoteDialog } from '../../notes/dialogs/showDeleteNoteDialog.tsx'
import { otherTrashOf } from '../../stores/frame/trashTab.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { NoteListQuery } from '../../transport/notes/noteListQuery.ts'
import { useEmptyTrash } from '../../transport/notes/noteMutations.ts'
import { useInfiniteNoteList } from '../../transport/notes/useNoteLists.ts'
import { EmptyTrashButton } from '../../ui/controls/buttons/EmptyTrashButton.tsx'
import { TrashTabs } from './TrashTabs.tsx'

/** Above what is in the trash. Files and the data of Apps have their own controls. */
export function RecycleBinHead({ query }: { query: NoteListQuery }) {
  const { pathname, search } = useLocation()
  return (
    <div className="trash-head">
      <TrashTabs query={query} />
      {!otherTrashOf(pathname, search) && <NoteControls query={query} />}
    </div>
  )
}

/** How many notes have loaded, and the button that deletes all of them. */
function NoteControls({ query }: { query: NoteListQuery }) {
  const { t } = useTranslation()
  const { data, hasNextPage } = useInfiniteNoteList(query)
  const { mutateAsync: emptyTrash, isPending } = useEmptyTrash({ quiet: true })
  const count = data?.pages.reduce((sum, { items }) => sum + items.length, 0)

  async function emptyAll(deleteAttachments: boolean) {
    // First, as people may select notes of another list before the answer.
    RootStore.Get(QuenzoStore).onMultiSelectRest()
    await emptyTrash({ deleteAttachments })
  }
  const empty = () =>
    showDeleteNoteDialog({
      mode: 'empty-trash',
      onConfirm: (deleteAttachments) =>
        RootStore.Get(ToastPlugin).promise(emptyAll(deleteAttachments), {
          loading: t('in-progress'),
          success: <b>{t('delete-success')}</b>,
          error: <b>{t('operation-failed')}</b>,
        }),
    })
  return (
    <div className="trash-controls">
      {count !== undefined && (
        <span className="rounded-full bg-hover px-3 py-1 text-sm tabular-nums">
          {count}
          {hasNextPage && '+'}
        </span>
      )}
      {count !== undefined && (count > 0 || hasNextPage) && (
        <EmptyTrashButton isLoading={isPending} onClick={empty} />
      )}
    </div>
  )
}
