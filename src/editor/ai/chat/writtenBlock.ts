import type { SlateEditor, TElement } from 'platejs'
import { selectBlocks, selectedIds } from '../../surface/blockSelection.ts'

/** The id of the block that the menu has selected itself, in place of the caret inside of its text. */
const written = new WeakMap<SlateEditor, string>()

/** With the caret inside of a text, commands are about all of its block. */
export function selectWrittenBlock(editor: SlateEditor) {
  const { selection } = editor
  if (!selection || !editor.api.isCollapsed() || selectedIds(editor).size > 0) return
  const [index = 0] = selection.anchor.path
  const block: TElement | undefined = editor.children[index]
  if (!block || editor.api.isEmpty([index]) || editor.api.isEnd(selection.anchor, [index])) return
  written.set(editor, String(block.id))
  selectBlocks(editor, [String(block.id)])
}

const isWrittenBlockSelected = (editor: SlateEditor): boolean =>
  selectedIds(editor).size === 1 && selectedIds(editor).has(written.get(editor) ?? '')

/** Called when the menu closes: the next key would otherwise act on the whole block. */
export function releaseWrittenBlock(editor: SlateEditor) {
  if (isWrittenBlockSelected(editor)) selectBlocks(editor, [])
  written.delete(editor)
}

/** Runs what selects the text of that block, and puts the caret back: the next letter would replace all of the text. */
export function keepCaret(editor: SlateEditor, run: () => void) {
  const { selection } = editor
  const caret = selection && isWrittenBlockSelected(editor) ? editor.api.rangeRef(selection) : undefined
  run()
  const range = caret?.unref()
  if (range) editor.tf.select(range)
}
