import { useEffect } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { focusOverlayEditor } from '../../editor/surface/caret/focusLastEditor.ts'
import { useDocumentMenuActions } from '../menu/useDocumentMenuActions.ts'
import { useSearchedWords } from '../useSearchedWords.ts'
import { EditorWithSpinner, type EditorWithSpinnerProps } from './EditorWithSpinner.tsx'
import { useFreshNote } from './useFreshNote.ts'
import { useUnsentMessage } from './useUnsentMessage.ts'

interface SelectedNoteEditorProps extends EditorWithSpinnerProps {
  copy: LegacyNote
  /** Opens the dialog again after another one has taken its place. */
  reopen?: () => void
}

/** Shows the note immediately, and its latest version once that has loaded. */
export function SelectedNoteEditor({ copy, reopen, ...props }: SelectedNoteEditorProps) {
  const { note, revision, isLatest } = useFreshNote(copy)
  useUnsentMessage(note)
  const searched = useSearchedWords(copy.id)
  const written = copy.content.length > visibleLength ? 'written-or-end' : undefined
  const documentMenuActions = useDocumentMenuActions(copy, props.onClose, reopen)
  return (
    <FocusedEditor
      key={revision}
      {...props}
      beginning={searched ?? written}
      documentMenuActions={documentMenuActions}
      note={note}
      isLatest={isLatest}
    />
  )
}

/** In characters. People add to the end of a shorter text; that of a longer one is far from where they wrote. */
const visibleLength = 2000

/** Begins with the caret at the end of a short text. A long one opens where people wrote last, or where a search has led. */
function FocusedEditor(props: EditorWithSpinnerProps) {
  useEffect(() => focusOverlayEditor(), [])
  return <EditorWithSpinner {...props} autoFocus />
}
