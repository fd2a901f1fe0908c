import { type BlockLayout, mostSteps, readLayout, writeLayout } from '../../contracts/notes/blockLayout.ts'
import type { EditorBlock, EditorDocument } from '../document/document.ts'
import { enclosingToggles } from '../document/enclosingToggles.ts'
import { alignmentOf, canBeAligned } from './alignmentOf.ts'
import { restartNumbering } from './parse/parseList.ts'
import { isHeldBy, isListBlock } from './serialize/serializeList.ts'
import { layoutOfTable, withTableLayout } from './tableLayout.ts'
import { hasOwnContent } from './toggleContent.ts'

/**
 * The comments that stand before blocks and say what Markdown can't: alignment, indentation, the looks of tables. One before
 * a list says it of all its items, since a comment between them would split it.
 */
export function layoutComments(
  blocks: EditorBlock[],
  toggleEnds: Map<EditorBlock, number>,
): Map<EditorBlock, string> {
  const comments = new Map<EditorBlock, string>()
  const toggles = enclosingToggles(blocks)
  /** The steps besides those that its toggles give a block whenever the note is opened. */
  const stepsOf = (block: EditorBlock, indent = Number(block.indent ?? 0)) => {
    const steps = indent - (toggles.get(block)?.filter(hasOwnContent).length ?? 0)
    return steps > 0 ? Math.min(steps, mostSteps) : undefined
  }
  const add = (block: EditorBlock, layout: BlockLayout) => {
    const comment = writeLayout(layout)
    if (comment) comments.set(block, comment)
  }
  let list: EditorBlock[] = []
  /** Whether the list goes on from one that began further in. Its comment then also divides the two. */
  let isDivided = false
  const finishList = () => {
    const items = list.filter(isListBlock)
    const [first] = items
    if (first) {
      const aligned = items.flatMap((item, index) => {
        const align = alignmentOf(item)
        return align ? [[index, align]] : []
      })
      const indent = stepsOf(first, Number(first.indent ?? 1) - 1)
      const hasItems = aligned.length > 0 || (isDivided && !indent)
      add(first, { indent, items: hasItems ? Object.fromEntries(aligned) : undefined })
    }
    list = []
    isDivided = false
  }
  for (const block of blocks) {
    if (isListBlock(block) || isHeldBy(list[0], block)) {
      if (isFurtherOut(block, list[0])) {
        finishList()
        isDivided = true
      }
      list.push(block)
    } else {
      finishList()
      add(block, { ...ownLayout(block), indent: stepsOf(block) })
    }
    if (toggleEnds.has(block)) finishList()
  }
  finishList()
  return comments
}

/** A list in Markdown begins with its outermost items. */
const isFurtherOut = (item: EditorBlock, first?: EditorBlock) =>
  !!first && Number(item.indent ?? 1) < Number(first.indent ?? 1)

const ownLayout = (block: EditorBlock): BlockLayout =>
  block.type === 'table' ? layoutOfTable(block) : { align: alignmentOf(block) }

/** The comment before a block in a list item, which gives the block its indentation. */
export const heldLayoutComment = (block: EditorBlock): string | undefined => writeLayout(ownLayout(block))

const layoutIn = (block: EditorBlock | undefined) =>
  block?.type === 'hidden_block' ? readLayout(block.source) : undefined

/** Gives blocks the looks that the comments before them say. */
export function applyLayouts(blocks: EditorDocument): EditorDocument {
  if (!blocks.some(layoutIn)) return blocks
  const applied: EditorDocument = []
  // The editor would continue the numbers before an indented block behind it.
  let isBehindIndented = false
  const add = (added: EditorBlock[]) => {
    applied.push(...(isBehindIndented ? restartNumbering(added) : added))
    isBehindIndented = false
  }
  for (let index = 0; index < blocks.length; index++) {
    const block = blocks[index]
    const layout = layoutIn(block)
    const next = blocks[index + 1]
    if (!block) continue
    if (!layout || !next || next.type === 'hidden_block') add([block])
    else if (isListBlock(next)) {
      const end = endOfList(blocks, index + 1)
      add(withListLayout(applyLayouts(blocks.slice(index + 1, end)), layout))
      index = end - 1
    } else {
      add([withLayout(next, layout)])
      isBehindIndented = layout.indent !== undefined
      index++
    }
  }
  return applied
}

/** Where a list ends, with what belongs to its items. */
function endOfList(blocks: EditorDocument, start: number): number {
  const first = blocks[start]
  const end = blocks.findIndex(
    (block, index) => index > start && !isListBlock(block) && !isHeldBy(first, block),
  )
  return end < 0 ? blocks.length : end
}

const indented = (block: EditorBlock, steps = 0): EditorBlock =>
  steps > 0 ? { ...block, indent: Number(block.indent ?? 0) + steps } : block

function withListLayout(list: EditorBlock[], { indent, items = {} }: BlockLayout): EditorBlock[] {
  let number = 0
  return list.map((block) => {
    const align = isListBlock(block) ? items[number++] : undefined
    return indented(align ? { ...block, align } : block, indent)
  })
}

function withLayout(block: EditorBlock, layout: BlockLayout): EditorBlock {
  const { align, indent } = layout
  if (block.type === 'table') return indented(withTableLayout(block, layout), indent)
  return indented(align && canBeAligned(block) ? { ...block, align } : block, indent)
}
