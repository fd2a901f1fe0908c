import { nanoid, type TElement } from 'platejs'
import type { EditorBlock, EditorDocument, Paragraph } from './document.ts'
import { isText } from './nodeKinds.ts'

/** The ids of the lines that the editor itself added. Saving these would change a note that was only opened. */
const addedLines = new Set<unknown>()

/** Creates an empty paragraph for the caret. At the end of the note, it is only saved with text in it. */
export function addedLine(): Paragraph {
  const id = nanoid(10)
  addedLines.add(id)
  return { type: 'p', id, children: [{ text: '' }] }
}

/** Treats an empty paragraph as if the editor had added it. */
export const markAsAdded = ({ id }: TElement) => void addedLines.add(id)

/** Whether the editor added the line, and nobody has written in it. */
export const isAddedLine = ({ id, children }: TElement) =>
  addedLines.has(id) && children.every((child) => isText(child) && !child.text)

/**
 * Adds an empty paragraph if the last visible block is something else, such as a table or code: the caret could not get
 * behind it. The framework does this too, but only after a change.
 */
export const withTrailingLine = (blocks: EditorDocument): EditorDocument =>
  blocks[lastVisible(blocks)]?.type === 'p' ? blocks : [...blocks, addedLine()]

/** Removes the last lines if the editor added them and they are still empty. One that somebody typed stays. */
export function withoutTrailingLine(blocks: EditorDocument): EditorDocument {
  const at = lastVisible(blocks)
  const last = blocks[at]
  const isAdded = blocks.length === 1 || addedLines.has(last?.id)
  return last && isAdded && isEmptyLine(last) ? withoutTrailingLine(blocks.toSpliced(at, 1)) : blocks
}

/** Removes the empty box that Enter has left behind the last task of a list. */
export function withoutTrailingTask(blocks: EditorDocument): EditorDocument {
  const at = lastVisible(blocks)
  const [before, last] = [blocks[at - 1], blocks[at]]
  const isLeft = before?.listStyleType === 'todo' && last?.listStyleType === 'todo' && hasNoText(last)
  return isLeft ? blocks.toSpliced(at, 1) : blocks
}

const lastVisible = (blocks: EditorDocument) => blocks.findLastIndex(({ type }) => type !== 'hidden_block')

const hasNoText = ({ children }: EditorBlock) => children.every((child) => isText(child) && !child.text)

export const isEmptyLine = (block: EditorBlock) =>
  block.type === 'p' && !block.listStyleType && hasNoText(block)
