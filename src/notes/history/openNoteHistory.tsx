import { DialogStore } from '../../stores/DialogStore.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const NoteHistory = onDemand(async () => (await import('./NoteHistory.tsx')).NoteHistory)

/** Shows what a note has said before, over the whole window. It takes the place of an open dialog. */
export function openNoteHistory(noteId: string, onClose?: () => void) {
  const { href } = window.location
  DialogStore.show({
    size: 'full',
    title: translations.t('history-edit-history'),
    onlyContent: true,
    noPadding: true,
    content: <NoteHistory noteId={noteId} />,
    // A link in an old text may have led to another page.
    onClose: () => window.location.href === href && onClose?.(),
  })
}
