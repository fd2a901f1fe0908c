import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/Button.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { showTipsDialog } from '../../ui/overlays/tipsDialog/showTipsDialog.tsx'
import { useRunning } from '../../ui/overlays/tipsDialog/useRunning.ts'

/** Asks before notes are gone for good, and whether their files go too. */
export const showDeleteNoteDialog = (deletion: Deletion) =>
  showTipsDialog({
    size: 'md',
    title: translations.t(deletion.mode === 'single' ? 'delete-permanently' : 'empty-trash'),
    content: translations.t('delete-associated-resources-confirm'),
    buttonSlot: <DeleteNoteDialogButtons {...deletion} />,
  })

interface Deletion {
  /** One note, or all that are in the trash. */
  mode: 'single' | 'empty-trash'
  /** The question closes once this is done, and stays when it fails. */
  onConfirm: (deleteAttachments: boolean) => Promise<unknown>
}

const labels = {
  single: { keep: 'delete-note-only', delete: 'delete-note-and-resources' },
  'empty-trash': { keep: 'empty-notes-only', delete: 'empty-notes-and-resources' },
}

/** Deletes notes without their files or with them. */
export function DeleteNoteDialogButtons({ mode, onConfirm }: Deletion) {
  const { t } = useTranslation()
  const remove = (deleteAttachments: boolean) => async () => {
    await onConfirm(deleteAttachments)
    DialogStandaloneStore.close()
  }
  const [isKeeping, removeNotes] = useRunning(remove(false))
  const [isDeleting, removeAll] = useRunning(remove(true))
  return (
    <>
      <Button variant="ghost" disabled={isKeeping || isDeleting} onClick={DialogStandaloneStore.close}>
        {t('cancel')}
      </Button>
      <Button className="text-danger" isLoading={isKeeping} disabled={isDeleting} onClick={removeNotes}>
        {t(labels[mode].keep)}
      </Button>
      <Button variant="danger" isLoading={isDeleting} disabled={isKeeping} onClick={removeAll}>
        {t(labels[mode].delete)}
      </Button>
    </>
  )
}
