import type { EditorBlock, EditorDocument } from '../../editor/document/document.ts'
import { joinTables } from './joinTables.ts'
import { isSameBlock, type Place, placesOf, withoutTick } from './placesOf.ts'

/**
 * Joins what two people have made of the same text, as a three-way merge. Returns undefined if a line would end up in another
 * list, or if both have changed the same block, unless `mine` holds there. Of a table that can't be joined, both versions stay.
 */
export function joinBlocks(
  before: EditorDocument,
  mine: EditorDocument,
  theirs: EditorDocument,
  doesMineHold = false,
): EditorDocument | undefined {
  const [myPlaces, theirPlaces] = [placesOf(before, mine), placesOf(before, theirs)]
  const outdone = myPlaces.map(({ old, block }, index) => {
    const isRewritten = old && block && withoutTick(old) !== withoutTick(block)
    const their = theirPlaces[index]
    return doesMineHold && isRewritten && !their?.block ? their?.replacement : undefined
  })
  // Cells would end up in another table if one of several was deleted.
  const areTablesKept = [mine, theirs].every((text) => countTables(text) === countTables(before))
  const joined: EditorDocument = []
  for (const [index, my] of myPlaces.entries()) {
    const { old } = my
    const their: Place = theirPlaces[index] ?? { added: [] }
    const [changed, other] = isSameBlock(my.block, old) ? [their, my] : [my, their]
    const haveBothChanged = !isSameBlock(other.block, old)
    const table =
      haveBothChanged && areTablesKept ? joinTables(old, my.block, their.block, doesMineHold) : undefined
    if (haveBothChanged && !table) {
      const isMovedTwice = [mine, theirs].every((text) => text.some((block) => isSameBlock(block, old)))
      if (isMovedTwice || !(doesMineHold || isSameBlock(other.block, changed.block))) return
    }
    // The item above it is gone.
    if (levelOf(other.added[0]) > levelOf(changed.block) + 1) return
    const block = table ?? changed.block
    if (block) joined.push(block)
    // Nobody would see which of its rows and figures are gone.
    const isKept = haveBothChanged && !table && !isSameBlock(other.block, changed.block)
    if (isKept && other.block?.type === 'table') joined.push(other.block)
    joined.push(...joinAdded(changed.added, other.added))
  }
  return hasFootnotesAlike(joined) ? undefined : joined.filter((block) => !outdone.includes(block))
}

const countTables = (document: EditorDocument) => document.filter(({ type }) => type === 'table').length

/** Each block follows what is nested deeper, since that belongs to the item above. */
function joinAdded(first: EditorDocument, second: EditorDocument): EditorDocument {
  // After a lost response, the note already has some of the draft.
  const known = new Set(first.map(withoutTick))
  const rest = second.filter((block) => !known.has(withoutTick(block)))
  const joined = first.flatMap((block) => {
    const end = rest.findIndex((other) => levelOf(other) <= levelOf(block))
    return [...rest.splice(0, end < 0 ? rest.length : end), block]
  })
  return [...joined, ...rest]
}

const levelOf = (block?: EditorBlock) => (typeof block?.indent === 'number' ? block.indent : 0)

/** Both people have numbered a new one. */
function hasFootnotesAlike(document: EditorDocument): boolean {
  const numbers = document.flatMap((block) => (block.type === 'footnoteDefinition' ? block.identifier : []))
  return new Set(numbers).size < numbers.length
}
