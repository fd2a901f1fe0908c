import { NodeApi } from 'platejs'
import type { EditorBlock, Table, TableRow } from '../../editor/document/document.ts'
import { joinCells } from './joinCells.ts'
import { joinNamedTables } from './joinNamedTables.ts'
import { hasSameCells, isSameBlock } from './placesOf.ts'

/**
 * Joins what two people have made of one table, cell by cell. Returns undefined if it is no table, if rows or columns can't be told
 * apart for sure, or if both have changed the same cell, unless `mine` holds: it then stands there above `theirs`.
 */
export function joinTables(
  before: EditorBlock | undefined,
  mine: EditorBlock | undefined,
  theirs: EditorBlock | undefined,
  doesMineHold: boolean,
): Table | undefined {
  if (before?.type !== 'table' || mine?.type !== 'table' || theirs?.type !== 'table') return undefined
  if (!hasSameCells(before, mine) || !hasSameCells(before, theirs))
    return joinNamedTables(before, mine, theirs, doesMineHold)
  // A figure would stand below another heading.
  if (haveOtherHeadings(before, mine, theirs)) return undefined
  const children = mine.children.flatMap((row, index) => {
    const [old, their] = [before.children[index], theirs.children[index]]
    if (!old || !their) return []
    if (isSameBlock(row, old)) return their
    if (isSameBlock(their, old) || isSameBlock(their, row)) return row
    // Ann's figure would stand beside Bob.
    if (![before, mine, theirs].every((table) => isNamedAlone(table, index, old))) return []
    return joinRows(old, row, their, doesMineHold) ?? []
  })
  return children.length === mine.children.length ? { ...mine, children } : undefined
}

/** Whether both have changed a column that has two headings by now. */
function haveOtherHeadings(before: Table, mine: Table, theirs: Table): boolean {
  const hasChanged = (table: Table, column: number) =>
    table.children.some(
      (row, index) => !isSameBlock(row.children[column], before.children[index]?.children[column]),
    )
  const [my = [], their = []] = [mine, theirs].map((table) => table.children[0]?.children)
  return my.some(
    (heading, column) =>
      !isSameBlock(heading, their[column]) && hasChanged(mine, column) && hasChanged(theirs, column),
  )
}

/** Whether the row has the name of the earlier one, and no other row has. */
function isNamedAlone({ children }: Table, index: number, { children: [name] }: TableRow): boolean {
  const isNamed = ({ children: [first] }: TableRow) => isSameBlock(first, name)
  const isBlank = !name || !NodeApi.string(name).trim()
  return !isBlank && children.findIndex(isNamed) === index && children.findLastIndex(isNamed) === index
}

function joinRows(
  old: TableRow,
  mine: TableRow,
  theirs: TableRow,
  doesMineHold: boolean,
): TableRow | undefined {
  const children = mine.children.flatMap(
    (cell, index) => joinCells(old.children[index], cell, theirs.children[index] ?? cell, doesMineHold) ?? [],
  )
  return children.length === mine.children.length ? { ...mine, children } : undefined
}
