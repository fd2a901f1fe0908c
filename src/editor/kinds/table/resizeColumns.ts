import { defaultColumnWidth } from '../../document/tableGrid.ts'

const minimalColumnWidth = 48

interface TableSizes {
  /** The stored widths: 0 means the default. */
  colSizes: number[]
  marginLeft: number
}

interface EdgeDrag {
  /** The column whose end is dragged, or -1 for the edge where the table begins. */
  column: number
  /** How far it was dragged, in pixels along the line. */
  by: number
}

const clamp = (value: number, least: number, most: number) => Math.max(Math.min(value, most), least)

/**
 * The sizes of a table after one of its edges was dragged. Two columns share their width, the last one widens the table,
 * and the first one keeps its end while the margin grows.
 */
export function resizeColumns({ colSizes, marginLeft }: TableSizes, { column, by }: EdgeDrag): TableSizes {
  const widthOf = (index: number) => colSizes[index] || defaultColumnWidth
  const resized = [...colSizes]
  if (column < 0) {
    const room = widthOf(0) + marginLeft
    const margin = clamp(marginLeft + by, 0, room - minimalColumnWidth)
    resized[0] = room - margin
    return { colSizes: resized, marginLeft: margin }
  }
  const isLast = column === colSizes.length - 1
  const room = isLast ? Number.POSITIVE_INFINITY : widthOf(column) + widthOf(column + 1)
  resized[column] = clamp(widthOf(column) + by, minimalColumnWidth, room - minimalColumnWidth)
  if (!isLast) resized[column + 1] = room - resized[column]
  return { colSizes: resized, marginLeft }
}
