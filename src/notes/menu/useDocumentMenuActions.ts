import { useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { DocumentMenuActions } from '../../editor/tools/toolbar/EditorHostContext.ts'
import { changeAndShow } from '../commands/changeAndShow.ts'
import { changeWithMessage } from '../commands/changeNotes.ts'
import { toggleArchived, togglePins, trashNotes } from '../commands/noteEdits.ts'
import { openNoteShareDialog } from '../dialogs/openNoteShareDialog.tsx'
import { openNoteHistory } from '../history/openNoteHistory.tsx'

/**
 * What the menu in the editor of a note can do with the note itself. `close` closes the editor. `reopen` is for an editor in
 * the main dialog, whose place other dialogs take.
 */
export function useDocumentMenuActions(
  note: LegacyNote,
  close: () => void,
  reopen?: () => void,
): DocumentMenuActions {
  const [state, setState] = useState(note)
  const { id, isTop, isArchived, isRecycle } = state

  const change = changeAndShow(setState)
  return {
    isTop,
    isArchived: isArchived || isRecycle,
    toggleTop: () => void togglePins([state], change),
    toggleArchive: () => void toggleArchived([state], change),
    openShare: isRecycle ? undefined : () => openNoteShareDialog(state, setState, reopen),
    openHistory: () => openNoteHistory(id, reopen),
    moveToTrash: () => {
      void trashNotes([state], changeWithMessage)
      close()
    },
  }
}
