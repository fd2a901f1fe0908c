import { type Descendant, ElementApi, NodeApi, type Path, PathApi, RangeApi, type SlateEditor } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { isLine } from './resolveSuggestions.ts'
import { blockSuggestion, hasSuggestions, isRemovedInline, isSuggestionKey } from './suggestionData.ts'

const isRemoved = (node?: Descendant) => !!node && blockSuggestion(node)?.type === 'remove'
const isRemovedBox = (node?: Descendant) =>
  !!node && isRemoved(node) && blockSuggestion(node)?.isLineBreak !== true

/** Whether the caret is in a block that is removed as a whole. What is typed there would go with it. */
export function isInRemovedBox(editor: SlateEditor): boolean {
  const path = editor.selection?.anchor.path ?? []
  return path.some(
    (_, index) => index > 0 && isRemovedBox(NodeApi.get<Descendant>(editor, path.slice(0, index))),
  )
}

/**
 * Takes removed text out of the blocks around the selection, so that a key does there what it does without that text. It is
 * put back when the edit is recorded.
 */
export function takeOutRemoved(editor: SlateEditor) {
  const { selection, children } = editor
  if (!selection) return
  const [start, end] = RangeApi.edges(selection)
  let [from = 0] = start.path
  let [to = 0] = end.path
  while (isRemoved(children[from - 1])) from--
  while (to < children.length - 1 && (isRemoved(children[to]) || isRemoved(children[to + 1]))) to++
  if (!children.slice(from, to + 1).some(hasSuggestions)) return
  editor.tf.withoutNormalizing(() => {
    for (let index = to; index >= from; index--) takeOut(editor, [index])
  })
}

function takeOut(editor: SlateEditor, path: Path) {
  const node = NodeApi.get<Descendant>(editor, path)
  if (!node || !hasSuggestions(node)) return
  const isGone = isRemovedInline(node)
  if (isText(node)) {
    if (!isGone) return
    // The text itself stays, or the caret would leave the line.
    editor.tf.apply({ type: 'remove_text', path, offset: 0, text: node.text })
    const marks = Object.entries(node).filter(([key]) => isSuggestionKey(key))
    editor.tf.apply({ type: 'set_node', path, properties: Object.fromEntries(marks), newProperties: {} })
    return
  }
  if (isGone) {
    editor.tf.apply({ type: 'remove_node', path, node })
    return
  }
  if (isRemovedBox(node)) {
    removeBlock(editor, path)
    return
  }
  if (!ElementApi.isElement(node)) return
  for (let index = node.children.length - 1; index >= 0; index--) takeOut(editor, [...path, index])
  if (isRemoved(node)) joinWithNext(editor, path)
}

/** As accepting the removed end of a line does. */
function joinWithNext(editor: SlateEditor, path: Path) {
  const line = NodeApi.get<Descendant>(editor, path)
  if (!line || !ElementApi.isElement(line)) return
  const nextPath = PathApi.next(path)
  const next = NodeApi.get<Descendant>(editor, nextPath)
  const isEmpty = NodeApi.string(line) === '' && line.children.every(isText)
  const isJoined = next && isBlock(next) && isLine(next)
  if (isEmpty) {
    const { anchor, focus } = editor.selection ?? {}
    const start = isJoined && editor.api.start(nextPath)
    if (start && anchor && focus) {
      const moved = [anchor, focus].map((point) => (PathApi.isAncestor(path, point.path) ? start : point))
      const [newAnchor = anchor, newFocus = focus] = moved
      editor.tf.select({ anchor: newAnchor, focus: newFocus })
    }
    removeBlock(editor, path)
    return
  }
  editor.tf.apply({
    type: 'set_node',
    path,
    properties: { suggestion: line.suggestion },
    newProperties: isJoined && next.suggestion ? { suggestion: next.suggestion } : {},
  })
  if (!isJoined) return
  const { children: _, ...properties } = next
  editor.tf.apply({ type: 'merge_node', path: nextPath, position: line.children.length, properties })
}

function removeBlock(editor: SlateEditor, path: Path) {
  const node = NodeApi.get<Descendant>(editor, path)
  const parent = path.length > 1 ? NodeApi.parent(editor, path) : editor
  if (!node || !parent) return
  // A note or a quote without any line could not be written in.
  if (parent.children.length === 1) {
    const line = { type: 'p', children: [{ text: '' }] }
    editor.tf.apply({ type: 'insert_node', path: PathApi.next(path), node: line })
  }
  editor.tf.apply({ type: 'remove_node', path, node })
}
