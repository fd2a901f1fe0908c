import type { Descendant } from 'platejs'
import type { Table, TableCell, TableRow } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import {
  cellsByPlace,
  edgesAround,
  edgesOf,
  type PlacedCell,
  placeCells,
  placeOf,
} from '../../document/tableGrid.ts'
import { isEmptyLine } from '../../document/trailingLine.ts'
import { newCell } from '../blocks/newBlocks.ts'

/**
 * Pastes a table into another one, from the first of its selected cells on. Where that would replace text that isn't selected,
 * it gets rows of its own below. Returns the new rows, and the paths of the cells in them that were filled.
 */
export function withCells({ children }: Table, selected: Descendant[], pasted: Table) {
  const cells = placeCells({ children })
  const { row, column } = cells.find(({ cell }) => cell === selected[0]) ?? { row: 0, column: 0 }
  const copiesFrom = (first: number) =>
    placeCells(pasted).map((copy) => ({ ...copy, row: first + copy.row, column: column + copy.column }))
  if (canBeFilled(cells, selected, copiesFrom(row))) return fillCells(children, copiesFrom(row))
  const below = rowBelow(cells, row)
  return fillCells(children.toSpliced(below, 0, ...pasted.children.map(newRow)), copiesFrom(below))
}

const newRow = (): TableRow => ({ type: 'tr', children: [] })

/** Whether the cells in the places of the copies are missing, empty, or selected to be replaced. */
function canBeFilled(cells: PlacedCell[], selected: Descendant[], copies: PlacedCell[]): boolean {
  const replaced = new Set(selected.length > 1 ? selected : [])
  const known = cellsByPlace(cells)
  return copies.every((copy) => {
    const there = known.get(placeOf(copy))
    return !there || (placeOf(there) === placeOf(copy) && (replaced.has(there.cell) || isEmpty(there.cell)))
  })
}

const isEmpty = ({ children }: TableCell) => children.every((child) => isBlock(child) && isEmptyLine(child))

/** The first row below another one into which no merged cell reaches from above. */
const rowBelow = (cells: PlacedCell[], row: number) =>
  cells
    .map(edgesOf)
    .reduce((below, { top, bottom }) => (top < below ? Math.max(below, bottom) : below), row + 1)

/** Puts the text of copies into their places, and adds the cells that are missing. */
function fillCells(rows: TableRow[], copies: PlacedCell[]) {
  const cells = placeCells({ children: rows })
  const known = cellsByPlace(cells)
  const texts = new Map(copies.map((copy) => [placeOf(copy), copy.cell.children]))
  const height = Math.max(rows.length, edgesAround(copies).bottom)
  const width = edgesAround([...cells, ...copies]).right
  const cellsAt = (row: number, column: number): TableCell[] => {
    const place = placeOf({ row, column })
    const there = known.get(place)
    if (there && placeOf(there) !== place) return []
    const cell = there?.cell ?? newCell(row === 0 ? 'th' : 'td')
    return [{ ...cell, children: texts.get(place) ?? cell.children }]
  }
  const children = Array.from({ length: height }, (_, row) => ({
    ...(rows[row] ?? newRow()),
    children: Array.from({ length: width }, (_, column) => cellsAt(row, column)).flat(),
  }))
  const filled = placeCells({ children }).filter((cell) => texts.has(placeOf(cell)))
  return { children, filled: filled.map(({ row, index }) => [row, index]) }
}
