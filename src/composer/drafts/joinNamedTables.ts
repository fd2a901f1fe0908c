import { NodeApi } from 'platejs'
import type { Table, TableCell } from '../../editor/document/document.ts'
import { placeCells } from '../../editor/document/tableGrid.ts'
import { emptyParagraph } from '../../editor/writing/blocks/newBlocks.ts'
import { joinCells } from './joinCells.ts'

/**
 * Joins tables that have got rows or columns. The first cell of each names it. Returns undefined if names are missing, alike, gone
 * or moved, or if cells can't be joined.
 */
export function joinNamedTables(
  before: Table,
  mine: Table,
  theirs: Table,
  doesMineHold: boolean,
): Table | undefined {
  const [old, my, their] = [before, mine, theirs].map(readNames)
  if (!old || !my || !their) return undefined
  const rows = joinNames(old.rows, my.rows, their.rows)
  const columns = joinNames(old.columns, my.columns, their.columns)
  if (!rows || !columns) return undefined

  const children = rows.map((row) => ({
    ...(my.rowOf(row) ?? their.rowOf(row)),
    type: 'tr' as const,
    children: columns.flatMap((column) => {
      const [earlier, cell, other] = [old, my, their].map(({ cellOf }) => cellOf(row, column))
      // A row that both have added under one name may be two.
      const doesHold = doesMineHold && earlier !== undefined
      return joinCells(earlier ?? newCell(), cell ?? newCell(), other ?? newCell(), doesHold) ?? []
    }),
  }))
  if (children.some((row) => row.children.length < columns.length)) return undefined
  const colSizes = columns.map((column) => my.widthOf(column) || their.widthOf(column) || 0)
  return { ...mine, colSizes, children }
}

const newCell = (): TableCell => ({ type: 'td', children: [emptyParagraph()] })

/** Returns undefined if a name is missing or there twice, or if cells are merged. */
function readNames(table: Table) {
  const { children, colSizes } = table
  const nameOf = (cell?: TableCell) => (cell ? NodeApi.string(cell).trim() : '')
  const rows = children.map((row) => nameOf(row.children[0]))
  const columns = children[0]?.children.map(nameOf) ?? []
  const areClear = [rows, columns].every(
    (names) => new Set(names).size === names.length && names.slice(1).every(Boolean),
  )
  const isGrid =
    children.every((row) => row.children.length === columns.length) &&
    placeCells(table).every(({ index, column }) => index === column)
  if (!areClear || !isGrid) return undefined
  const rowOf = (name: string) => children[rows.indexOf(name)]
  return {
    rows,
    columns,
    rowOf,
    cellOf: (row: string, column: string) => rowOf(row)?.children[columns.indexOf(column)],
    widthOf: (column: string) => colSizes?.[columns.indexOf(column)],
  }
}

function joinNames(before: string[], mine: string[], theirs: string[]): string[] | undefined {
  const isKeptIn = (names: string[]) =>
    JSON.stringify(names.filter((name) => before.includes(name))) === JSON.stringify(before)
  if (!isKeptIn(mine) || !isKeptIn(theirs)) return undefined
  const joined = [...mine]
  for (const [index, name] of theirs.entries()) {
    if (!joined.includes(name)) joined.splice(joined.indexOf(theirs[index - 1] ?? '') + 1, 0, name)
  }
  return joined
}
