import { RangeApi, type RangeRef } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { EditorDocument } from '../../document/document.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { moveCaretBehind } from '../../surface/caret/moveCaretBehindVoid.ts'
import { returnFocus } from '../../surface/renderNow.tsx'
import { insertBlocks } from '../../writing/blocks/insertBlocks.ts'
import { insertWithPictures } from '../../writing/media/insertWithPictures.ts'

/** Inserts blocks from a file where the caret was when it was chosen. */
export function insertImported(editor: PlateEditor, blocks: EditorDocument, place?: RangeRef | null) {
  if (blocks.length === 0) throw new Error('The file has no text.')
  const at = place?.unref()
  const { selection } = editor
  const hasGoneOn = at && selection && !RangeApi.equals(at, selection)
  const caret = hasGoneOn ? editor.api.rangeRef(selection) : undefined
  // Behind the whole line, on which people may be writing.
  const [, line] = (hasGoneOn && editor.api.block({ at })) || []
  if (at) editor.tf.select(line ? editor.api.end(line) : at)
  const [, table] = editor.api.above({ match: { type: 'table' } }) ?? []
  if (table) moveCaretBehind(editor, table)
  insertWithPictures(editor, blocks, (prepared) => insertBlocks(editor, normalizeBlocks(prepared)))
  const written = caret?.unref()
  if (written) editor.tf.select(written)
  // The menu has taken it meanwhile.
  returnFocus(editor)
}
