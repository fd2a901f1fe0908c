import type { TableCell } from '../../editor/document/document.ts'
import { isSameBlock } from './placesOf.ts'

/** Returns undefined if both people have changed the cell, unless `mine` holds: it then stands above `theirs`. */
export function joinCells(
  before: TableCell | undefined,
  mine: TableCell,
  theirs: TableCell,
  doesMineHold: boolean,
): TableCell | undefined {
  if (isSameBlock(mine, before)) return theirs
  if (isSameBlock(theirs, before) || isSameBlock(theirs, mine)) return mine
  return doesMineHold ? { ...mine, children: [...mine.children, ...theirs.children] } : undefined
}
