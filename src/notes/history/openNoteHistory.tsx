import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const NoteHistory = onDemand(async () => (await import('./NoteHistory.tsx')).NoteHistory)

/** Shows what a note has said before, over the whole window. It takes the place of an open dialog. */
export const openNoteHistory = (noteId: string, onClose?: () => void) =>
  DialogStore.show({
    size: 'full',
    title: translations.t('history-edit-history'),
    onlyContent: true,
    noPadding: true,
    content: <NoteHistory noteId={noteId} />,
    onClose,
  })
