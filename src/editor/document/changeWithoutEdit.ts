import type { SlateEditor } from 'platejs'
import { withoutDirtyPaths } from './withoutDirtyPaths.ts'

/** Changes what the editor shows, and not the note: nothing is saved, normalized, or added to the undo history. */
export function changeWithoutEdit(editor: SlateEditor, change: () => void) {
  const { operations } = editor
  withoutDirtyPaths(editor, change)
  editor.operations = operations
  editor.api.onChange()
}
