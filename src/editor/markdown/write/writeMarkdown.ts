import { backslashUnclosedHtmlTags } from '../../../markdown/text/escapeUnclosedHtmlTags.ts'
import type { EditorBlock, EditorDocument } from '../../document.ts'
import { itemNumber } from '../../itemNumber.ts'
import { readNote } from '../openNote.ts'
import { writeBlocks } from './writeBlocks.ts'
import { isListBlock, type ListBlock } from './writeList.ts'
import { writeTree } from './writeTree.ts'

/** Blocks whose text depends on no others: one block, or an item of a list with all that stands deeper. */
interface Group {
  blocks: EditorBlock[]
  text: string
}

// An editor never changes a block but puts a new one in its place. A note of 100 KB takes 200 ms to write, and each
// pause in the typing saves it: only what is new is written again.
const written = new WeakMap<EditorBlock, Group>()

/** Whether an item goes on with the list of the one before, so that each can be written on its own. */
const goesOn = (before: ListBlock, item: ListBlock) =>
  item.listStyleType === before.listStyleType &&
  item.indent === before.indent &&
  (item.checked === undefined) === (before.checked === undefined) &&
  (item.listStyleType !== 'decimal' || itemNumber(item) === itemNumber(before) + 1)

/** Where the group that begins at a block ends, and whether the next one goes on with its list. */
function endOfGroup(blocks: EditorBlock[], from: number): { to: number; isOpen: boolean } {
  const first = blocks[from]
  let to = from + 1
  if (!first || !isListBlock(first)) return { to, isOpen: false }
  for (let item = blocks[to]; item && isListBlock(item); item = blocks[++to]) {
    if ((item.indent ?? 1) > (first.indent ?? 1)) continue
    if (goesOn(first, item)) return { to, isOpen: true }
    // How lists of several kinds follow each other shows only in the whole row.
    while (blocks[to + 1]?.listStyleType) to++
  }
  return { to, isOpen: false }
}

function writeGroup(blocks: EditorBlock[]): string {
  const [first] = blocks
  if (!first) return ''
  const known = written.get(first)
  if (
    known?.blocks.length === blocks.length &&
    known.blocks.every((block, index) => block === blocks[index])
  ) {
    return known.text
  }
  const text = writeTree(writeBlocks(blocks))
  written.set(first, { blocks, text })
  return text
}

/** Properties are such only at the start of a note. */
function withPropertiesFirst(document: EditorDocument): EditorDocument {
  const isProperties = (block: EditorBlock) => block.type === 'hidden_block' && block.source.startsWith('---')
  const at = document.findIndex(isProperties)
  return at > 0
    ? [...document.slice(at, at + 1), ...document.slice(0, at), ...document.slice(at + 1)]
    : document
}

function writeGroups(document: EditorDocument): string {
  const blocks = withPropertiesFirst(document)
  let markdown = ''
  let separator = ''
  for (let from = 0; from < blocks.length; ) {
    const { to, isOpen } = endOfGroup(blocks, from)
    const text = writeGroup(blocks.slice(from, to))
    if (text) {
      markdown += separator + text
      separator = isOpen ? '\n' : '\n\n'
    }
    from = to
  }
  return markdown
}

/** Writes a document as Markdown. */
export function writeMarkdown(document: EditorDocument): string {
  let markdown = writeGroups(document)
  // Someone deleted the end of an element. Its start is text from now on, and so may be what it held.
  for (let round = 0; round < 3; round++) {
    const closed = backslashUnclosedHtmlTags(markdown)
    if (closed === markdown) break
    markdown = writeGroups(readNote(closed))
  }
  return markdown
}
