import { useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { DocumentMenuActions } from '../../editor/tools/toolbar/EditorHostContext.ts'
import type { NoteToSave } from '../../stores/notes/NoteToSave.ts'
import { saveChange } from '../card/saveChange.ts'
import { openNoteShareDialog } from '../dialogs/openNoteShareDialog.tsx'
import { openNoteHistory } from '../history/openNoteHistory.tsx'
import { archiveChange } from './noteActions.ts'
import { useMoveToTrash } from './useMoveToTrash.ts'

/** What the menu in the editor of a note can do with the note itself. `close` closes the editor. */
export function useDocumentMenuActions(note: LegacyNote, close: () => void): DocumentMenuActions {
  const { id } = note
  const [state, setState] = useState(note)
  const { isTop, isArchived, isRecycle } = state
  const moveToTrash = useMoveToTrash()

  async function change(change: Omit<NoteToSave, 'id'>) {
    const saved = await saveChange({ ...change, id })
    if (saved && !('isOffline' in saved)) setState(saved)
  }
  return {
    isTop,
    isArchived: isArchived || isRecycle,
    toggleTop: () => void change({ isTop: !isTop }),
    toggleArchive: () => void change(archiveChange(state)),
    openShare: isRecycle ? undefined : () => openNoteShareDialog(state, setState),
    openHistory: () => openNoteHistory(id),
    moveToTrash: () => {
      void moveToTrash(id)
      close()
    },
  }
}
