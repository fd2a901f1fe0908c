import type { EditorBlock, Table } from '../../editor/document/document.ts'
import { hasSameCells, isSameBlock } from './placesOf.ts'

/**
 * Joins what two people have made of one table, cell by cell. Returns undefined if it is no table, if one of them has added or
 * removed cells, or if both have changed the same one, unless `mine` holds there.
 */
export function joinTables(
  before: EditorBlock | undefined,
  mine: EditorBlock | undefined,
  theirs: EditorBlock | undefined,
  doesMineHold: boolean,
): Table | undefined {
  if (before?.type !== 'table' || !hasSameCells(before, mine) || !hasSameCells(before, theirs))
    return undefined
  let isClash = false
  const children = mine.children.map((row, y) => ({
    ...row,
    children: row.children.map((cell, x) => {
      const old = before.children[y]?.children[x]
      const their = theirs.children[y]?.children[x] ?? cell
      if (isSameBlock(cell, old)) return their
      isClash ||= !isSameBlock(their, old) && !isSameBlock(their, cell)
      return cell
    }),
  }))
  return isClash && !doesMineHold ? undefined : { ...mine, children }
}
