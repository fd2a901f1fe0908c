import { NodeApi, PathApi, type SlateEditor } from 'platejs'

const isHidden = (editor: SlateEditor, path: number[] | undefined) =>
  path !== undefined && String(NodeApi.get(editor, path)?.type).startsWith('hidden_')

/**
 * Gets comments and the like out of the way of Backspace and Delete. Nobody sees them: they would go together with
 * the letter or the line break that was meant.
 */
export function stepOverHidden(editor: SlateEditor, reverse: boolean) {
  const { selection } = editor
  if (!selection || !editor.api.isCollapsed()) return
  const { path } = selection.anchor
  const neighbour = (at: number[]) => (reverse ? PathApi.previous(at) : PathApi.next(at))
  const isAtEdge = (at: number[]) =>
    reverse ? editor.api.isStart(selection.anchor, at) : editor.api.isEnd(selection.anchor, at)

  const inline = neighbour(path)
  if (isAtEdge(path) && isHidden(editor, inline)) {
    const text = inline && neighbour(inline)
    if (text) editor.tf.select(text, { edge: reverse ? 'end' : 'start' })
    return
  }
  const block = editor.api.block()?.[1]
  if (!block || !isAtEdge(block)) return
  for (let at = block, hidden = neighbour(at); hidden && isHidden(editor, hidden); hidden = neighbour(at)) {
    editor.tf.moveNodes({ at: hidden, to: at })
    at = hidden
  }
}
