import type { NodeEntry, Path, SlateEditor, TElement } from 'platejs'

const textBlocks = ['p', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6']

/** Tasks, cells and callouts stay what they are: a heading in them could not be stored. */
export const mayBeHeading = (editor: SlateEditor, [block, at]: NodeEntry<TElement>): boolean =>
  textBlocks.includes(block.type) &&
  block.listStyleType !== 'todo' &&
  !editor.api.above({ at, match: { type: ['table', 'callout'] } })

/** Makes a heading of the block at a place, if it may be one, and puts the caret at its end. */
export function turnIntoHeading(editor: SlateEditor, at: Path, level: number): boolean {
  const block = editor.api.block({ at })
  if (!block || !mayBeHeading(editor, block)) return false
  const [, path] = block
  editor.tf.setNodes({ type: `h${level}` }, { at: path })
  editor.tf.select(path, { edge: 'end' })
  return true
}
