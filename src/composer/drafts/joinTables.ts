import { NodeApi } from 'platejs'
import type { EditorBlock, Table, TableRow } from '../../editor/document/document.ts'
import { hasSameCells, isSameBlock, withoutTick } from './placesOf.ts'

/**
 * Joins what two people have made of one table, cell by cell. Returns undefined if it is no table, if one of them has added,
 * removed or moved rows or columns, or if both have changed the same cell, unless `mine` holds there.
 */
export function joinTables(
  before: EditorBlock | undefined,
  mine: EditorBlock | undefined,
  theirs: EditorBlock | undefined,
  doesMineHold: boolean,
): Table | undefined {
  if (before?.type !== 'table' || !hasSameCells(before, mine) || !hasSameCells(before, theirs))
    return undefined
  const earlier = new Set(before.children.map(withoutTick))
  const haveRowsMoved = [mine, theirs].some(({ children }) =>
    children.some((row, index) => !isSameBlock(row, before.children[index]) && earlier.has(withoutTick(row))),
  )
  const children = mine.children.flatMap((row, index) => {
    const [old, their] = [before.children[index], theirs.children[index]]
    return (old && their && joinRows(old, row, their, haveRowsMoved, doesMineHold)) ?? []
  })
  return children.length === mine.children.length ? { ...mine, children } : undefined
}

function joinRows(
  old: TableRow,
  mine: TableRow,
  theirs: TableRow,
  haveRowsMoved: boolean,
  doesMineHold: boolean,
): TableRow | undefined {
  if (isSameBlock(mine, old)) return theirs
  if (isSameBlock(theirs, old) || isSameBlock(theirs, mine)) return mine
  const [name] = old.children
  const hasOtherName = ({ children: [first] }: TableRow) => !isSameBlock(first, name)
  const isRenamed = name && NodeApi.string(name).trim() && [mine, theirs].some(hasOtherName)
  // Ann's figure would stand beside Bob.
  if (haveRowsMoved || isRenamed) return undefined
  let isClash = false
  const children = mine.children.map((cell, index) => {
    const [before, their = cell] = [old.children[index], theirs.children[index]]
    if (isSameBlock(cell, before)) return their
    isClash ||= !isSameBlock(their, before) && !isSameBlock(their, cell)
    return cell
  })
  return isClash && !doesMineHold ? undefined : { ...mine, children }
}
