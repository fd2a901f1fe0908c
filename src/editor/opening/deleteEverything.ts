import type { SlateEditor } from 'platejs'

/**
 * Empties a note of which everything is selected. One by one, each block that goes makes the editor look for the
 * next place for its selection, from the top of the note: ten seconds for a long one.
 */
export function deleteEverything(editor: SlateEditor): boolean {
  if (editor.api.isCollapsed()) return false
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  if (!start || !end || !editor.api.isStart(start, []) || !editor.api.isEnd(end, [])) return false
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
