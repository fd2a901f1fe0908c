import { type Descendant, NodeApi, type Point, type SlateEditor, type TRange } from 'platejs'
import { joinedText, rangeOf } from '../../marks/comments/joinedText.ts'
import { findBlock } from './findBlock.ts'

/**
 * Where the selected words of a line are now. Somebody may have written before them since the command began, and an answer
 * must not take the place of others.
 */
export function findWords(editor: SlateEditor, selected: Descendant, selection: TRange): TRange | undefined {
  const [line, path] = findBlock(editor, selected.id) ?? []
  const first = path && editor.api.first(path)
  if (!line || !path || !first) return undefined
  const words = NodeApi.string(selected)
  const move = (point: Point): Point => ({
    ...point,
    path: [...path, ...point.path.slice(path.length)],
  })
  const moved = { anchor: move(selection.anchor), focus: move(selection.focus) }
  const isThere = [moved.anchor, moved.focus].every(
    (point) => editor.api.hasPath(point.path) && point.offset <= editor.api.string(point.path).length,
  )
  if (isThere && editor.api.string(moved) === words) return moved
  const text = NodeApi.string(line)
  const index = text.indexOf(words)
  // Of several, any could be meant.
  if (index < 0 || index !== text.lastIndexOf(words)) return undefined
  const start = joinedText(editor).startOf(first[1]) + index
  return rangeOf(editor, { start, end: start + words.length })
}
