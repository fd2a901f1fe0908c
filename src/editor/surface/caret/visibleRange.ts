import { NodeApi, type Path, type SlateEditor, type TRange } from 'platejs'

/**
 * The range from the first visible text of a note to the last. Front matter, comments and link definitions around it
 * are hidden, and a DOM selection cannot start or end in them.
 */
export function visibleRange(editor: SlateEditor): TRange | undefined {
  const first = firstVisible(editor, false)
  const last = firstVisible(editor, true)
  const anchor = first && editor.api.start(first)
  const focus = last && editor.api.end(last)
  return anchor && focus && { anchor, focus }
}

function firstVisible(editor: SlateEditor, reverse: boolean): Path | undefined {
  for (const [, path] of NodeApi.texts(editor, { reverse })) {
    if (NodeApi.parent(editor, path)?.type !== 'hidden_block') return path
  }
  return undefined
}
