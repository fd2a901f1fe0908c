import { DialogStore } from '../../stores/DialogStore.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const NoteHistory = onDemand(async () => (await import('./NoteHistory.tsx')).NoteHistory)

/** Shows what a note has said before, over the whole window. */
export const openNoteHistory = (noteId: string) =>
  DialogStore.show({
    size: 'full',
    onlyContent: true,
    noPadding: true,
    content: <NoteHistory noteId={noteId} />,
  })
