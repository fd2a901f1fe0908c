/*
 * Turns new cell content into a waiting suggestion by parsing it in one go and giving the lines of
 * the cell to the same writer that rewrites blocks.
 */
import { NodeApi, type SlateEditor } from 'platejs'
import type { AiCellUpdate } from '../../../contracts/ai/editorCommand.ts'
import { findBlock } from './findBlock.ts'
import { createAnswerReader } from './readAnswer.ts'
import { rewriteNodes } from './rewriteNodes.ts'
import { knownMedia } from './withoutForeignMedia.ts'

/** Suggests another content for a cell of a table. */
export function rewriteCell(editor: SlateEditor, { id, content }: AiCellUpdate) {
  const [cell] = findBlock(editor, id) ?? []
  if (!cell) {
    console.warn(`No table cell ${id} found for AI answer`)
    return
  }
  const read = createAnswerReader(() => knownMedia(editor))
  // Without a selection, the lines are replaced whole.
  const write = rewriteNodes(
    editor,
    Array.from(NodeApi.children(cell, []), ([line]) => line),
    null,
  )
  // Nothing more arrives, so lines beyond the content are struck out.
  write(read(content, false), false)
}
