import { PathApi, type SlateEditor } from 'platejs'
import { isBlock, isText } from '../markdown/nodeKinds.ts'
import { blockSuggestion, inlineSuggestions } from './suggestionData.ts'

/** Moves the caret past text that is removed already. Backspace or Delete would do nothing there. */
export function skipRemoved(editor: SlateEditor, direction: 'backward' | 'forward') {
  if (!editor.api.isCollapsed()) return
  const isBackward = direction === 'backward'
  for (let point = editor.selection?.anchor; point; ) {
    const next = isBackward ? editor.api.before(point) : editor.api.after(point)
    if (!next) return
    const between = { anchor: isBackward ? next : point, focus: isBackward ? point : next }
    if (!isRemoved(editor, between.anchor.path, between.focus)) return
    editor.tf.select(next)
    point = next
  }
}

/** Whether the character, or the end of the line, between two neighbouring points is removed. */
function isRemoved(
  editor: SlateEditor,
  before: number[],
  after: { path: number[]; offset: number },
): boolean {
  const [line, path] = editor.api.block({ at: before }) ?? []
  if (line && path && isBlock(line) && !PathApi.isAncestor(path, after.path)) {
    return blockSuggestion(line)?.type === 'remove'
  }
  // The end of a text is also the start of the next one.
  const at = after.offset > 0 ? after.path : before
  const [text] = editor.api.node(at) ?? []
  return !!text && isText(text) && inlineSuggestions(text).some(({ type }) => type === 'remove')
}
