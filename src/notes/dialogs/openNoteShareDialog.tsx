import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { ShareDialog } from '../../screens/dialogs.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'

/** `onShared` gets the note with its new link, for callers that keep a copy of it. */
export const openNoteShareDialog = (
  note: LegacyNote,
  onShared?: (note: LegacyNote) => void,
  onClose?: () => void,
) =>
  DialogStore.show({
    size: 'md',
    title: translations.t('share'),
    isDismissable: false,
    content: <ShareDialog note={note} onShared={onShared} />,
    onClose,
  })
