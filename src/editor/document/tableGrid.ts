import type { Table, TableCell } from './document.ts'

/** A cell with the place of its first row and column. A merged cell covers several places. */
export interface PlacedCell {
  cell: TableCell
  row: number
  column: number
  /** Its index in the row, which merged cells before it reduce. */
  index: number
}

export const spansOf = ({ rowSpan, colSpan }: TableCell) => ({
  rows: Math.max(Number(rowSpan) || 1, 1),
  columns: Math.max(Number(colSpan) || 1, 1),
})

/** Places the cells of a table as browsers do: each goes to the next place that no merged cell covers. */
export function placeCells({ children }: Pick<Table, 'children'>): PlacedCell[] {
  const covered = new Set<string>()
  return children.flatMap((line, row) => {
    let column = 0
    return line.children.flatMap((cell, index) => {
      // The framework puts an empty text into a row without cells.
      if (!('children' in cell)) return []
      while (covered.has(`${row} ${column}`)) column += 1
      const placed = { cell, row, column, index }
      const { rows, columns } = spansOf(cell)
      for (let down = 1; down < rows; down += 1) {
        for (let right = 0; right < columns; right += 1) covered.add(`${row + down} ${column + right}`)
      }
      column += columns
      return placed
    })
  })
}

/** The rows and columns where a cell begins, and where the next ones do. */
export function edgesOf({ cell, row, column }: Omit<PlacedCell, 'index'>) {
  const { rows, columns } = spansOf(cell)
  return { top: row, bottom: row + rows, left: column, right: column + columns }
}

export const placeOf = ({ row, column }: Pick<PlacedCell, 'row' | 'column'>) => `${row} ${column}`

/** The cell at each place. A merged cell is at several. */
export const cellsByPlace = (cells: PlacedCell[]): ReadonlyMap<string, PlacedCell> =>
  new Map(
    cells.flatMap((cell) => {
      const { top, bottom, left, right } = edgesOf(cell)
      const columns = Array.from({ length: right - left }, (_, index) => left + index)
      return Array.from({ length: bottom - top }, (_, index) => top + index).flatMap((row) =>
        columns.map((column) => [placeOf({ row, column }), cell] as const),
      )
    }),
  )

/** The index in a row for a cell at a column. */
export const indexAt = (cells: PlacedCell[], { row, column }: Pick<PlacedCell, 'row' | 'column'>): number =>
  cells.filter((cell) => cell.row === row && cell.column < column).length

/** The edges of the smallest rectangle around some cells. */
export function edgesAround(cells: PlacedCell[]) {
  const edges = cells.map(edgesOf)
  return {
    top: Math.min(...edges.map(({ top }) => top)),
    bottom: Math.max(...edges.map(({ bottom }) => bottom)),
    left: Math.min(...edges.map(({ left }) => left)),
    right: Math.max(...edges.map(({ right }) => right)),
  }
}

/** The cells of the smallest rectangle around two of them that cuts through no merged cell. */
export function cellsBetween<Cell extends PlacedCell>(cells: Cell[], one: Cell, other: Cell): Cell[] {
  let selected = [one, other]
  for (let count = 0; count < selected.length; ) {
    count = selected.length
    const around = edgesAround(selected)
    selected = cells.filter((cell) => {
      const { top, bottom, left, right } = edgesOf(cell)
      return top < around.bottom && around.top < bottom && left < around.right && around.left < right
    })
  }
  return selected
}

const columnsIn = new WeakMap<Table, Map<TableCell, number>>()

/** The column where a cell begins. All cells of a table ask for theirs when it is rendered. */
export function columnOf(table: Table, cell: TableCell): number {
  const columns =
    columnsIn.get(table) ?? new Map(placeCells(table).map((placed) => [placed.cell, placed.column]))
  columnsIn.set(table, columns)
  return columns.get(cell) ?? 0
}

export const defaultColumnWidth = 120

/** The number of columns, which the cells of the first row cover. */
export const columnCount = ({ children: [first] }: Pick<Table, 'children'>): number =>
  first?.children.reduce((count, cell) => count + spansOf(cell).columns, 0) ?? 0

/** The width of each column. A missing one, and 0, mean the default. */
export const columnWidths = (table: Table): number[] =>
  Array.from({ length: columnCount(table) }, (_, column) => table.colSizes?.[column] || defaultColumnWidth)
