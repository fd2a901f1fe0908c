import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../shell/controls/Button.tsx'
import { DialogStandaloneStore } from '../../shell/overlays/dialogs/DialogStandaloneStore.tsx'

export interface Deletion {
  /** One note, or all that are in the trash. */
  mode: 'single' | 'empty-trash'
  /** The question closes once this is done, and stays when it fails. */
  onConfirm: (deleteAttachments: boolean) => Promise<unknown>
}

const labels = {
  single: { keep: 'delete-note-only', delete: 'delete-note-and-resources' },
  'empty-trash': { keep: 'empty-notes-only', delete: 'empty-notes-and-resources' },
}

/** Deletes notes without their files or with them, one at a time. */
export function DeleteNoteDialogButtons({ mode, onConfirm }: Deletion) {
  const { t } = useTranslation()
  const [busy, setBusy] = useState<'keep' | 'delete'>()

  const deleteWith = (files: 'keep' | 'delete') => async () => {
    if (busy) return
    setBusy(files)
    try {
      await onConfirm(files === 'delete')
      DialogStandaloneStore.close()
    } finally {
      setBusy(undefined)
    }
  }
  return (
    <div className="flex flex-wrap justify-end gap-2">
      <Button variant="ghost" disabled={Boolean(busy)} onClick={DialogStandaloneStore.close}>
        {t('cancel')}
      </Button>
      <Button
        className="text-danger"
        isLoading={busy === 'keep'}
        disabled={busy === 'delete'}
        onClick={deleteWith('keep')}
      >
        {t(labels[mode].keep)}
      </Button>
      <Button
        variant="danger"
        isLoading={busy === 'delete'}
        disabled={busy === 'keep'}
        onClick={deleteWith('delete')}
      >
        {t(labels[mode].delete)}
      </Button>
    </div>
  )
}
