import { backslashUnclosedHtmlTags } from '../../../markdown/text/escapeUnclosedHtmlTags.ts'
import type { EditorBlock, EditorDocument } from '../../document/document.ts'
import { itemNumber } from '../../document/itemNumber.ts'
import { plainText } from '../../document/plainText.ts'
import { layoutComments } from '../blockLayouts.ts'
import { serializeTree } from '../markdownTree.ts'
import { parseNote } from '../parseNote.ts'
import { countToggleEnds, toggleEnd } from '../toggleContent.ts'
import { type BlockComments, serializeBlocks } from './serializeBlocks.ts'
import { isHeldBy, isListBlock, type ListBlock } from './serializeList.ts'

export function serializeMarkdown(document: EditorDocument): string {
  let markdown = serializeGroups(document)
  // An edit may delete the end tag of an element. Its start tag then becomes text, which can change the meaning of the
  // content too, so the note is parsed again.
  for (let round = 0; round < 3; round++) {
    const escaped = backslashUnclosedHtmlTags(markdown)
    if (escaped === markdown) break
    markdown = serializeGroups(parseNote(escaped))
  }
  return markdown
}

function serializeGroups(document: EditorDocument): string {
  const blocks = withFrontMatterFirst(document)
  const toggleEnds = countToggleEnds(blocks)
  const layouts = layoutComments(blocks, toggleEnds)
  let markdown = ''
  let separator = ''
  for (let from = 0; from < blocks.length; ) {
    const { to, isOpen } = endOfGroup(blocks, from, { toggleEnds, layouts })
    const group = blocks.slice(from, to)
    const text = serializeGroup(group)
    if (text) {
      const layout = group[0] && layouts.get(group[0])
      markdown += separator + (layout ? `${layout}\n\n` : '') + text
      separator = isOpen ? '\n' : '\n\n'
    }
    const last = blocks[to - 1]
    for (let count = last ? (toggleEnds.get(last) ?? 0) : 0; count > 0; count--) {
      markdown += `\n\n${toggleEnd}`
      separator = '\n\n'
    }
    from = to
  }
  return markdown
}

/** Front matter is only recognized at the start of a note. */
function withFrontMatterFirst(document: EditorDocument): EditorDocument {
  const isFrontMatter = (block: EditorBlock) =>
    block.type === 'hidden_block' && block.source.startsWith('---')
  const at = document.findIndex(isFrontMatter)
  return at > 0
    ? [...document.slice(at, at + 1), ...document.slice(0, at), ...document.slice(at + 1)]
    : document
}

/** Blocks that can be serialized alone: a single one, or a list item with all that is nested in it. */
interface Group {
  blocks: EditorBlock[]
  text: string
}

// By the first block, which the editor replaces and never mutates. Serializing 100 KB takes 200 ms, and the note is
// saved at each pause in typing, so only changed groups are serialized again.
const cache = new WeakMap<EditorBlock, Group>()

function serializeGroup(blocks: EditorBlock[]): string {
  const [first] = blocks
  if (!first) return ''
  const cached = cache.get(first)
  if (
    cached?.blocks.length === blocks.length &&
    cached.blocks.every((block, index) => block === blocks[index])
  ) {
    return cached.text
  }
  const text = serializeSafely(blocks)
  cache.set(first, { blocks, text })
  return text
}

/** Writes what cannot be serialized as plain text: without it, the whole note would stay at its last saved text. */
function serializeSafely(blocks: EditorBlock[]): string {
  try {
    return serializeTree(serializeBlocks(blocks))
  } catch (error) {
    if (blocks.length > 1) return blocks.map((block) => serializeSafely([block])).join('\n\n')
    console.error('[editor-markdown] Failed to serialize a block; saving its text.', error)
    const lines = plainText(blocks).split('\n')
    return serializeTree(lines.map((value) => ({ type: 'paragraph', children: [{ type: 'text', value }] })))
  }
}

/** Returns where the group that starts at a block ends, and whether the next one continues its list. */
function endOfGroup(
  blocks: EditorBlock[],
  from: number,
  { toggleEnds, layouts }: BlockComments,
): { to: number; isOpen: boolean } {
  const first = blocks[from]
  let to = from + 1
  if (!first || !isListBlock(first)) return { to, isOpen: false }
  const isLast = (index: number) =>
    toggleEnds.has(blocks[index] ?? first) || layouts.has(blocks[index + 1] ?? first)
  const belongs = (block: EditorBlock) => isListBlock(block) || isHeldBy(first, block)
  for (let item = blocks[to]; item && belongs(item) && !isLast(to - 1); item = blocks[++to]) {
    if (!isListBlock(item) || (item.indent ?? 1) > (first.indent ?? 1)) continue
    if (continuesList(first, item)) return { to, isOpen: true }
    // Adjacent lists of different kinds depend on each other.
    while (blocks[to + 1] && belongs(blocks[to + 1] ?? first) && !isLast(to)) to++
  }
  return { to, isOpen: false }
}

const continuesList = (before: ListBlock, item: ListBlock) =>
  item.listStyleType === before.listStyleType &&
  item.indent === before.indent &&
  (item.checked === undefined) === (before.checked === undefined) &&
  (item.listStyleType !== 'decimal' || itemNumber(item) === itemNumber(before) + 1)
