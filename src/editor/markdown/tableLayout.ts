/*
 * Translates between a table in the editor and a layout record holding its sizes, margin, merges,
 * colours, alignment and open borders. On the way out, cells with equal looks are grouped so that
 * each look is listed once with its places. On the way back, looks and spans are keyed by
 * "row,column", covered cells are dropped, and rows left without cells go last, because every
 * earlier step relies on the original row numbers.
 */
import {
  type BlockLayout,
  type CellLook,
  isColor,
  largestSize,
  mergedCells,
} from '../../contracts/notes/blockLayout.ts'
import type { Table, TableCell, TableRow } from '../document/document.ts'
import { columnCount, placeCells, spansOf } from '../document/tableGrid.ts'
import { alignmentOf } from './alignmentOf.ts'

const sides = ['top', 'right', 'bottom', 'left'] as const

/**
 * Whatever is no number counts as 0, and the rest is rounded and clamped: "12.6" gives 13, -5
 * gives 0.
 */
const pixels = (size: unknown) => Math.min(Math.max(Math.round(Number(size)) || 0, 0), largestSize)

/** The sizes of rows or columns up to the last one with a size of its own. */
function sizesOf(sizes: unknown[]): number[] | undefined {
  const rounded = sizes.map(pixels)
  // Zeros before the last real size stay, since a size belongs to its column or row by position:
  // [0, 120, 0] becomes [0, 120].
  const count = rounded.findLastIndex((size) => size > 0) + 1
  return count > 0 ? rounded.slice(0, count) : undefined
}

/** What Markdown can't say of a table. */
export function layoutOfTable(table: Table): BlockLayout {
  // The JSON text serves as the group key. It leaves out undefined fields, so a cell without any
  // look becomes "{}" and is dropped below.
  const cells = Map.groupBy(placeCells(table), ({ cell }) => JSON.stringify(lookOf(cell)))
  cells.delete('{}')
  return {
    columns: sizesOf((table.colSizes ?? []).slice(0, columnCount(table))),
    rows: sizesOf(table.children.map(({ size }) => size)),
    margin: pixels(table.marginLeft) || undefined,
    cells:
      cells.size > 0
        ? Array.from(cells, ([look, places]) => ({
            ...JSON.parse(look),
            at: places.map(({ row, column }) => [row, column]),
          }))
        : undefined,
  }
}

function lookOf(cell: TableCell): CellLook {
  const { rows, columns } = spansOf(cell)
  const open = sides.filter((side) => cell.borders?.[side]?.size === 0)
  const [first] = cell.children
  return {
    rows: rows > 1 ? rows : undefined,
    columns: columns > 1 ? columns : undefined,
    background: isColor(cell.background) ? cell.background : undefined,
    align: alignmentOf(first),
    open: open.length > 0 ? open : undefined,
  }
}

/** Gives a table its looks again. */
export function withTableLayout(table: Table, layout: BlockLayout): Table {
  const { columns, rows, margin, cells = [] } = layout
  const grid = table.children.map((row) => row.children)
  const size = { rows: grid.length, columns: columnCount(table) }
  // Joining [0, 1] gives "0,1", the same form of key that the lookups below build.
  const looks = new Map(cells.flatMap(({ at, ...look }) => at.map((place) => [place.join(), look])))
  const covered = new Set<string>()
  const spans = new Map<string, Pick<TableCell, 'rowSpan' | 'colSpan'>>()
  for (const merged of mergedCells(layout, size, (row, column) => isEmpty(grid[row]?.[column]))) {
    const { row, column } = merged
    spans.set(`${row},${column}`, {
      ...(merged.rows > 1 && { rowSpan: merged.rows }),
      ...(merged.columns > 1 && { colSpan: merged.columns }),
    })
    // Starts at 1 to spare the cell that holds the merge. With 2 rows and 3 columns from row 1,
    // column 2, index 4 covers "2,3".
    for (let index = 1; index < merged.rows * merged.columns; index++) {
      covered.add(`${row + Math.floor(index / merged.columns)},${column + (index % merged.columns)}`)
    }
  }
  const laidOut = {
    ...table,
    ...(columns && { colSizes: Array.from({ length: size.columns }, (_, column) => columns[column] ?? 0) }),
    ...(margin && { marginLeft: margin }),
    children: table.children.map((line, row) => ({
      ...line,
      ...(rows?.[row] && { size: rows[row] }),
      children: line.children.flatMap((cell, column) => {
        // The index in the row equals the grid column only while covered cells are still present.
        const place = `${row},${column}`
        return covered.has(place) ? [] : [{ ...withLook(cell, looks.get(place)), ...spans.get(place) }]
      }),
    })),
  }
  return withoutCoveredRows(laidOut)
}

/** The editor can't show a row without a cell of its own. */
function withoutCoveredRows(table: Table): Table {
  const isCovered = ({ children }: TableRow) => children.length === 0
  if (!table.children.some(isCovered)) return table
  // Counts the rows of a span that remain: a rowSpan of 3 over one row without cells becomes 2.
  const rowsFrom = (row: number, count: number) =>
    table.children.slice(row, row + count).filter((line) => !isCovered(line)).length
  const children = table.children.map((line, row) => ({
    ...line,
    children: line.children.map((cell) =>
      cell.rowSpan ? { ...cell, rowSpan: rowsFrom(row, cell.rowSpan) } : cell,
    ),
  }))
  return { ...table, children: children.filter((line) => !isCovered(line)) }
}

/**
 * A missing cell, a second block or any property beside the empty text makes this false.
 */
const isEmpty = (cell?: TableCell) => {
  const [line, other] = cell?.children ?? []
  return !other && !!line && 'children' in line && JSON.stringify(line.children) === '[{"text":""}]'
}

function withLook(cell: TableCell, { background, align, open }: CellLook = {}): TableCell {
  return {
    ...cell,
    ...(background && { background }),
    ...(open && { borders: Object.fromEntries(open.map((side) => [side, { size: 0 }])) }),
    ...(align && { children: cell.children.map((line) => ({ ...line, align })) }),
  }
}
