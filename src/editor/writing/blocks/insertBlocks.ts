import { PathApi, type SlateEditor } from 'platejs'
import type { EditorBlock } from '../../document/document.ts'
import { addedLine } from '../../document/trailingLine.ts'
import { moveCaretBehind, moveCaretBehindVoid } from '../../surface/caret/moveCaretBehindVoid.ts'
import { deleteReplaced, withNewFootnotes } from '../inline/withNewFootnotes.ts'
import { heldFragment } from './heldBlocks.ts'

/** Inserts blocks at the caret, or else at the end, and moves it into a paragraph behind them, where typing can go on. */
export function insertBlocks(editor: SlateEditor, added: EditorBlock[]) {
  const { api, tf } = editor
  deleteReplaced(editor)
  if (!editor.selection) tf.select(api.end([]))
  const [, code] = api.above({ match: { type: 'code_block' } }) ?? []
  if (code) moveCaretBehind(editor, code)
  moveCaretBehindVoid(editor)
  const blocks = heldFragment(editor, [...withNewFootnotes(editor, added), addedLine()])
  const [line, path] = api.block() ?? []
  if (line?.type === 'p' && path && api.isEmpty(path)) {
    // Its line becomes the one behind the blocks.
    return tf.replaceNodes(blocks, { at: path, select: true })
  }
  tf.insertNodes(blocks.slice(0, -1), { select: true })
  const caret = editor.selection?.focus.path
  if (!path || !caret) return
  // Beside the line: behind the whole table, column or callout around it, people would write elsewhere.
  const next = PathApi.next(caret.slice(0, path.length))
  if (!api.node(next)) tf.insertNodes(blocks.slice(-1), { at: next })
  tf.select(api.start(next))
}
