import type { SlateEditor } from 'platejs'
import { visibleRange } from '../caret/visibleRange.ts'
import { parseWholeNote } from '../longNotes/UnparsedText.ts'

/** Selects the column with the caret. Pressed again, the key selects all columns beside each other, and then the note. */
export function selectAll(editor: SlateEditor) {
  for (const type of ['column', 'column_group']) {
    const [, path] = editor.api.above({ match: { type } }) ?? []
    if (path && !isSelected(editor, path)) return editor.tf.select(path)
  }
  parseWholeNote(editor)
  editor.tf.select(visibleRange(editor) ?? [])
}

function isSelected(editor: SlateEditor, path: number[]): boolean {
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  return editor.api.isStart(start, path) && editor.api.isEnd(end, path)
}
