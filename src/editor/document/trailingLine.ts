import { isText } from '../markdown/nodeKinds.ts'
import type { EditorBlock, EditorDocument } from './document.ts'
import { normalizeBlocks } from './normalizeBlocks.ts'

/**
 * Adds an empty paragraph if the last visible block is something else, such as a table or code: the caret could not get
 * behind it. The framework does this too, but only after a change.
 */
export function withTrailingLine(blocks: EditorDocument): EditorDocument {
  const last = blocks.findLast(({ type }) => type !== 'hidden_block')
  return last?.type === 'p'
    ? blocks
    : [...blocks, ...normalizeBlocks([{ type: 'p', children: [{ text: '' }] }])]
}

/** Removes that paragraph if it is still empty. Saving it would change a note that was only opened. */
export function withoutTrailingLine(blocks: EditorDocument): EditorDocument {
  const [before, last] = blocks.slice(-2)
  return last && isEmptyLine(last) && before?.type !== 'p' ? blocks.slice(0, -1) : blocks
}

const isEmptyLine = ({ type, listStyleType, children }: EditorBlock) =>
  type === 'p' && !listStyleType && children.every((child) => isText(child) && !child.text)
