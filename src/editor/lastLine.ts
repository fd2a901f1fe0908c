import type { EditorBlock, EditorDocument } from './document.ts'
import { isText } from './markdown/nodeKinds.ts'
import { settleBlocks } from './opening/settleBlocks.ts'

/**
 * Gives a note that ends in a table, in code or in nothing visible a line behind it: the caret would have no place
 * there. The editor itself sees to that only after a change.
 */
export function withLastLine(blocks: EditorDocument): EditorDocument {
  const last = blocks.findLast(({ type }) => type !== 'hidden_block')
  return last?.type === 'p' ? blocks : [...blocks, ...settleBlocks([{ type: 'p', children: [{ text: '' }] }])]
}

const isEmptyLine = ({ type, listStyleType, children }: EditorBlock) =>
  type === 'p' && !listStyleType && children.every((child) => isText(child) && !child.text)

/** Nobody wrote that line, and it comes back with every opening. Saved, it would change a note that was only looked at. */
export function withoutLastLine(blocks: EditorDocument): EditorDocument {
  const [before, last] = blocks.slice(-2)
  return last && isEmptyLine(last) && before?.type !== 'p' ? blocks.slice(0, -1) : blocks
}
