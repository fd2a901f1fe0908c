import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { useAsyncAction } from '../../ui/controls/buttons/useAsyncAction.ts'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'

/** Asks for confirmation before notes are permanently deleted, with or without their attachments. */
export function showDeleteNoteDialog(deletion: Deletion) {
  const { t } = translations
  const isAll = deletion.mode === 'empty-trash'
  return showTipsDialog({
    size: 'md',
    title: t(isAll ? 'empty-trash' : 'delete-permanently'),
    content: (
      <>
        {isAll && <p className="mb-2 font-semibold">{t('empty-notes-confirm')}</p>}
        <p>{t('delete-associated-resources-confirm')}</p>
      </>
    ),
    buttonSlot: <DeleteNoteDialogButtons {...deletion} />,
  })
}

interface Deletion {
  /** One note, or all in the trash. */
  mode: 'single' | 'empty-trash'
  /** The dialog closes when this resolves. It stays open when this rejects, once the caller has said why. */
  onConfirm: (deleteAttachments: boolean) => Promise<unknown>
}

const labels = {
  single: { keep: 'delete-note-only', delete: 'delete-note-and-resources' },
  'empty-trash': { keep: 'empty-notes-only', delete: 'empty-notes-and-resources' },
}

export function DeleteNoteDialogButtons({ mode, onConfirm }: Deletion) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const remove = (deleteAttachments: boolean) => () =>
    onConfirm(deleteAttachments).then(closeDialog, () => {})
  const [isKeeping, removeNotes] = useAsyncAction(remove(false))
  const [isDeleting, removeAll] = useAsyncAction(remove(true))
  return (
    <>
      <Button variant="ghost" disabled={isKeeping || isDeleting} onClick={closeDialog}>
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
