import { PointApi, type SlateEditor } from 'platejs'
import { visibleText } from './visibleText.ts'

/**
 * Empties a note of which all that is visible is selected. One by one, each block that goes makes the editor look for the
 * next place for its selection, from the top of the note: ten seconds for a long one. A single block is left to the
 * editor, which keeps it the code or the task that it is.
 */
export function deleteEverything(editor: SlateEditor): boolean {
  if (editor.api.isCollapsed()) return false
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  if (!start || !end || start.path[0] === end.path[0]) return false
  const all = visibleText(editor)
  if (!all || !PointApi.equals(start, all.anchor) || !PointApi.equals(end, all.focus)) return false
  const at = start.path.slice(0, 1)
  editor.tf.withoutNormalizing(() => {
    editor.tf.deselect()
    for (const [index, node] of [...editor.children.entries()].reverse()) {
      // Nobody saw it, so nobody meant it.
      if (node.type !== 'hidden_block') editor.tf.apply({ type: 'remove_node', path: [index], node })
    }
    editor.tf.insertNodes(editor.api.create.block(), { at })
    editor.tf.select(at)
  })
  return true
}
