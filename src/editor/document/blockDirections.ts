import { type Descendant, ElementApi } from 'platejs'
import { type Direction, ownDirection } from '../../texts/ownDirection.ts'

type Directions = ReadonlyMap<Descendant, Direction | undefined>

/** By the children of the editor or of a column, which each change replaces. */
const known = new WeakMap<Descendant[], Directions>()

/**
 * The direction of each block of a note, which what is inside of it follows. Items of a list have the same one, or their
 * bullets would stand on both sides, and a line without letters has that of the line before.
 */
export function blockDirections(blocks: Descendant[]): Directions {
  const found = known.get(blocks)
  if (found) return found
  const directions = new Map<Descendant, Direction | undefined>()
  let direction: Direction | undefined
  for (let start = 0, end = 0; start < blocks.length; start = end) {
    end = endOfList(blocks, start)
    const group = blocks.slice(start, end)
    // Moved columns would change places twice if the first one decided.
    if (group[0]?.type !== 'column_group' || !direction) direction = directionOf(group) ?? direction
    for (const block of group) {
      directions.set(block, direction)
      for (const [inner, side] of inColumns(block)) directions.set(inner, side)
    }
  }
  known.set(blocks, directions)
  return directions
}

/** Behind the block, or behind all indented ones if it is indented: items and what belongs to them. */
function endOfList(blocks: Descendant[], start: number): number {
  let end = start
  while (blocks[end]?.indent) end += 1
  return Math.max(end, start + 1)
}

/** Columns are often translations of each other. */
function inColumns(block: Descendant) {
  if (block.type !== 'column_group' || !ElementApi.isElement(block)) return []
  return block.children.flatMap((column) =>
    ElementApi.isElement(column) ? [...blockDirections(column.children)] : [],
  )
}

const ownDirections = new WeakMap<Descendant, Direction | 'none'>()

function directionOf(group: Descendant[]): Direction | undefined {
  const [block] = group
  // The other items of a list change without its first one.
  if (!block || group.length > 1) return ownDirection(openingOf(group))
  const found = ownDirections.get(block) ?? ownDirection(openingOf(group)) ?? 'none'
  ownDirections.set(block, found)
  return found === 'none' ? undefined : found
}

/** Enough to know the language. A table may hold thousands of words. */
const openingLength = 500

function openingOf(group: Descendant[]): string {
  let opening = ''
  for (const block of group) {
    for (const text of textsIn(block)) {
      opening += `${text} `
      if (opening.length > openingLength) return opening
    }
  }
  return opening
}

function* textsIn(node: Descendant): Generator<string> {
  if (!ElementApi.isElement(node)) yield String(node.text)
  else if (node.type === 'mention') yield `#${node.value}`
  // Code is English in every note.
  else if (node.type !== 'code_block') for (const child of node.children) yield* textsIn(child)
}
