import { NodeApi, type Path, type SlateEditor, type TRange } from 'platejs'

function firstVisible(editor: SlateEditor, reverse: boolean): Path | undefined {
  for (const [, path] of NodeApi.texts(editor, { reverse })) {
    if (NodeApi.parent(editor, path)?.type !== 'hidden_block') return path
  }
  return undefined
}

/**
 * From the first visible text of a note to the last. Properties, comments and targets of links before and behind it have
 * no place on the page: a selection that begins or ends in them would be none.
 */
export function visibleText(editor: SlateEditor): TRange | undefined {
  const first = firstVisible(editor, false)
  const last = firstVisible(editor, true)
  const anchor = first && editor.api.start(first)
  const focus = last && editor.api.end(last)
  return anchor && focus && { anchor, focus }
}
