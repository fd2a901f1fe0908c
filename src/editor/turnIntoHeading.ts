import type { Path, SlateEditor } from 'platejs'

const textBlocks = ['p', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6']

/**
 * Makes a heading of the block at a place, and puts the caret at its end. Cells and callouts stay what they are:
 * a heading inside them could not be stored.
 */
export function turnIntoHeading(editor: SlateEditor, at: Path, level: number): boolean {
  const [block, path] = editor.api.block({ at }) ?? []
  if (!block || !path || !textBlocks.includes(block.type)) return false
  if (editor.api.above({ at: path, match: { type: ['table', 'callout'] } })) return false
  editor.tf.setNodes({ type: `h${level}` }, { at: path })
  editor.tf.select(path, { edge: 'end' })
  return true
}
