import { PointApi, type SlateEditor } from 'platejs'
import { visibleText } from './visibleText.ts'

/**
 * Empties a note of which all that is visible is selected. One by one, each block that goes makes the editor look for the
 * next place for its selection, from the top of the note: ten seconds for a long one.
 */
export function deleteEverything(editor: SlateEditor): boolean {
  if (editor.api.isCollapsed()) return false
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  if (!start || !end) return false
  const all = visibleText(editor)
  if (!all || !PointApi.equals(start, all.anchor) || !PointApi.equals(end, all.focus)) return false
  editor.tf.withoutNormalizing(() => {
    editor.tf.deselect()
    for (const [index, node] of [...editor.children.entries()].reverse()) {
      editor.tf.apply({ type: 'remove_node', path: [index], node })
    }
    editor.tf.insertNodes(editor.api.create.block(), { at: [0] })
    editor.tf.select([0])
  })
  return true
}
