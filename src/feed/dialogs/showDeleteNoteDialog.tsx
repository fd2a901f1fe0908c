import { translations } from '../../texts/translations.ts'
import { showTipsDialog } from '../../ui/overlays/tipsDialog/showTipsDialog.tsx'
import { DeleteNoteDialogButtons, type Deletion } from './DeleteNoteDialogButtons.tsx'

/** Asks before notes are gone for good, and whether their files go too. */
export const showDeleteNoteDialog = (deletion: Deletion) =>
  showTipsDialog({
    size: 'md',
    title: translations.t(deletion.mode === 'single' ? 'delete-permanently' : 'empty-trash'),
    content: translations.t('delete-associated-resources-confirm'),
    buttonSlot: <DeleteNoteDialogButtons {...deletion} />,
  })
