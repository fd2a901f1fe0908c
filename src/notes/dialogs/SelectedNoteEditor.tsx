import { useEffect } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { focusOverlayEditor } from '../../editor/surface/caret/focusLastEditor.ts'
import { keepInView } from '../../editor/surface/keepInView.ts'
import { useDocumentMenuActions } from '../menu/useDocumentMenuActions.tsx'
import { useSearchedWords } from '../useSearchedWords.ts'
import { EditorWithSpinner, type EditorWithSpinnerProps } from './EditorWithSpinner.tsx'
import { useFreshNote } from './useFreshNote.ts'
import { useUnsentMessage } from './useUnsentMessage.ts'

/** At the end of a long note, the caret would be out of view. */
const findCaret = () => window.getSelection()?.focusNode?.parentElement

interface SelectedNoteEditorProps extends EditorWithSpinnerProps {
  copy: LegacyNote
  /** Opens the dialog again after another one has taken its place. */
  reopen?: () => void
}

/** Shows the note immediately, and its latest version once that has loaded. */
export function SelectedNoteEditor({ copy, reopen, ...props }: SelectedNoteEditorProps) {
  const { note, revision, isLatest } = useFreshNote(copy)
  useUnsentMessage(note)
  const beginning = useSearchedWords(copy.id)
  const documentMenuActions = useDocumentMenuActions(copy, props.onClose, reopen)
  return (
    <FocusedEditor
      key={revision}
      {...props}
      beginning={beginning}
      documentMenuActions={documentMenuActions}
      note={note}
      isLatest={isLatest}
    />
  )
}

/** Begins with the caret at the end of the text, or where the search has led that found the note. */
function FocusedEditor(props: EditorWithSpinnerProps) {
  useEffect(() => {
    focusOverlayEditor()
    keepInView(findCaret, 'nearest')
  }, [])
  return <EditorWithSpinner {...props} autoFocus />
}
