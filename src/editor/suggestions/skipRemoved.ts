import { ElementApi, NodeApi, type Path, PathApi, type Point, type SlateEditor } from 'platejs'
import { blockSuggestion, inlineSuggestions } from './suggestionData.ts'

/** Moves the caret past text that is removed already. Backspace or Delete would do nothing there. */
export function skipRemoved(editor: SlateEditor, direction: 'backward' | 'forward') {
  const { anchor } = editor.selection ?? {}
  if (!anchor || !editor.api.isCollapsed()) return
  const reverse = direction === 'backward'
  let { path: last } = anchor
  let target: Point | undefined
  for (const [text, path] of NodeApi.texts(editor, { from: anchor.path, reverse })) {
    const isFirst = PathApi.equals(path, anchor.path)
    if (!isFirst) {
      const [before, after] = reverse ? [path, last] : [last, path]
      const end = removedEnd(editor, before, after)
      if (end === false) break
      if (end) target = { path, offset: reverse ? text.text.length : 0 }
    }
    last = path
    const rest = !isFirst || (reverse ? anchor.offset > 0 : anchor.offset < text.text.length)
    const parent = NodeApi.parent(editor, path)
    const isVoid = ElementApi.isElement(parent) && editor.api.isVoid(parent)
    const isRemoved =
      isInRemovedBox(editor, path) ||
      [text, ...(isVoid ? [parent] : [])].some((node) =>
        inlineSuggestions(node).some(({ type }) => type === 'remove'),
      )
    if (isRemoved && rest) target = { path, offset: reverse ? 0 : text.text.length }
    else if (isVoid || (rest && text.text)) break
  }
  if (target) editor.tf.select(target)
}

/** Whether the end of a line between two texts is removed. Undefined if they are in one line. */
function removedEnd(editor: SlateEditor, before: Path, after: Path): boolean | undefined {
  const [line, path] = editor.api.block({ at: before }) ?? []
  if (!line || !path || PathApi.isAncestor(path, after)) return undefined
  return blockSuggestion(line)?.type === 'remove' || isInRemovedBox(editor, before)
}

const isInRemovedBox = (editor: SlateEditor, path: Path) =>
  PathApi.ancestors(path).some((at) => {
    const block = at.length > 0 && NodeApi.get(editor, at)
    const data = block && ElementApi.isElement(block) && blockSuggestion(block)
    return data && data.type === 'remove' && !data.isLineBreak
  })
