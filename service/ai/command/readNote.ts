import type { Descendant } from 'platejs'
import { startOfText } from '../../../src/contracts/startOfText.ts'
import type { EditorBlock } from '../../../src/editor/document/document.ts'
import { isBlock } from '../../../src/editor/document/nodeKinds.ts'
import type { Command } from './commandRequest.ts'
import { asksAboutNote } from './notePlaceholder.ts'

/** A place in the note that an answer can name by its number, from 1. */
export interface Passage {
  id: string
  markdown: string
}

/** What a model reads of a note, in Markdown. */
export interface NoteForModel {
  document: string
  /** At the caret. */
  block: string
  selection: string
  /** Where several cells of a table are selected. */
  cells: Passage[]
  /** The lines that can be commented on. */
  lines: Passage[]
  /** Whether a command about the whole note gets only a part of it. */
  isExcerpt: boolean
}

/** The longest part of a note that goes along with a command, and with one about the whole note. It costs the user money. */
const [longestContext, longestDocument] = [24_000, 100_000]

/** The editor's own converter takes a second and 60 MB to load, which only commands need. */
export const loadMarkdown = async () => {
  const [{ serializeWithoutLooks }, { parseNote }, { plainText }] = await Promise.all([
    import('../../../src/editor/markdown/serialize/serializeWithoutLooks.ts'),
    import('../../../src/editor/markdown/parseNote.ts'),
    import('../../../src/editor/document/plainText.ts'),
  ])
  return { serializeWithoutLooks, parseNote, plainText }
}

export async function readNote({ ctx, editorContext, messages }: Command): Promise<NoteForModel> {
  // A model would change the comments about looks, and they would count as blocks of its answer.
  const { serializeWithoutLooks: markdownOf } = await loadMarkdown()
  const blocks = ctx.children.filter(isBlock)
  const nodes = ctx.nodes.filter(isBlock)
  const isCell = ({ type }: EditorBlock) => type === 'td' || type === 'th'
  const contentOf = (block: EditorBlock) =>
    markdownOf(isCell(block) ? childrenOf(block).filter(isBlock) : [block])
  const toPassage = (block: EditorBlock): Passage => ({
    id: String(block.id ?? ''),
    markdown: contentOf(block),
  })

  // By its id first: the editor also shows blocks that somebody has suggested to remove, which are not sent.
  const holder = blocks.findIndex((block) => holds(block, editorContext.blockId))
  const place = holder < 0 ? (ctx.selection?.anchor.path[0] ?? 0) : holder
  const at = Math.max(0, Math.min(place, blocks.length - 1))
  const isAboutAll = messages.some(({ parts }) => parts.some(({ text }) => asksAboutNote(text)))
  const isCommentOnAll = ctx.toolName === 'comment' && nodes.length === 0
  const longest = isAboutAll ? longestDocument : longestContext
  const excerpt = around(blocks, at, contentOf, longest)
  const document = markdownOf(excerpt)
  const linesIn = (block: EditorBlock): EditorBlock[] => {
    const inner = block.type === 'code_block' ? [] : childrenOf(block).filter(isBlock)
    return inner.length > 0 ? inner.flatMap(linesIn) : [block]
  }
  const linesOf = (some: EditorBlock[]) =>
    some
      .flatMap(linesIn)
      .map(toPassage)
      .filter(({ markdown }) => markdown.trim())
  const cells = nodes.length > 1 && nodes.every(isCell) ? nodes.map(toPassage) : []
  return {
    // One block can be a log of a megabyte.
    document: startOfText(document, longest),
    // Where the model goes on.
    block: blocks[at] ? contentOf(blocks[at]).slice(-longestContext).toWellFormed() : '',
    selection: nodes.length > 0 ? markdownOf(nodes) : editorContext.selectedText,
    cells,
    lines: nodes.length > 0 ? linesOf(nodes) : beginningOf(linesOf(excerpt), longest),
    isExcerpt:
      (isAboutAll || isCommentOnAll) && (excerpt.length < blocks.length || document.length > longest),
  }
}

const childrenOf = (block: { children: Descendant[] }): Descendant[] => block.children

const holds = (block: EditorBlock, id?: string): boolean =>
  id !== undefined &&
  (block.id === id || childrenOf(block).some((child) => isBlock(child) && holds(child, id)))

function beginningOf(passages: Passage[], longest: number): Passage[] {
  let left = longest
  return passages.flatMap(({ id, markdown }) => {
    const read = startOfText(markdown, Math.max(0, left))
    left -= markdown.length
    return read ? [{ id, markdown: read }] : []
  })
}

/** As much of a long note as a model should read, with the same amount before and after a block. */
function around(
  blocks: EditorBlock[],
  at: number,
  textOf: (block: EditorBlock) => string,
  longest: number,
): EditorBlock[] {
  let [from, to, length] = [at, at, 0]
  while (length < longest && (from > 0 || to < blocks.length)) {
    const next = blocks[to]
    if (next) {
      length += textOf(next).length
      to++
    }
    const before = blocks[from - 1]
    if (before) {
      length += textOf(before).length
      from--
    }
  }
  return blocks.slice(Math.max(from, 0), to)
}
