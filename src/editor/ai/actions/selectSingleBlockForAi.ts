import type { SlateEditor } from 'platejs'
import { selectBlocks, selectedBlocks } from '../../surface/blockSelection.ts'

/** Selects the text of a block in place of the block, if it is the only one that is selected. */
export function selectSingleBlockForAi(editor: SlateEditor) {
  const [first, another] = selectedBlocks(editor)
  if (!first || another) return
  selectBlocks(editor, [])
  editor.tf.select(editor.api.range(first[1]))
}
