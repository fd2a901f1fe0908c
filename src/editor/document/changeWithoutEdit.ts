import type { SlateEditor } from 'platejs'
import { withoutDirtyPaths } from './withoutDirtyPaths.ts'

/** Changes what the editor shows, and not the note: nothing is saved, normalized, or added to the undo history. */
export function changeWithoutEdit(editor: SlateEditor, change: () => void) {
  // A copy: the framework adds to the list itself, and saves the note if anything is in it.
  const operations = [...editor.operations]
  withoutDirtyPaths(editor, change)
  editor.operations = operations
  editor.api.onChange()
}
