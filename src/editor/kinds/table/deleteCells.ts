import type { Path, SlateEditor } from 'platejs'
import type { Table } from '../../document/document.ts'
import { edgesOf, indexAt, placeCells } from '../../document/tableGrid.ts'

/** How many rows or columns of a cell remain without those between two. */
const remaining = (start: number, end: number, from: number, to: number) =>
  end - start - Math.max(Math.min(end, to) - Math.max(start, from), 0)

/** Deletes some rows of a table. A merged cell that reaches beyond them keeps its text, and covers fewer. */
export function deleteRows(editor: SlateEditor, at: Path, from: number, to: number) {
  const [table] = editor.api.node<Table>(at) ?? []
  if (!table) return
  const cells = placeCells(table)
  for (const cell of cells.toReversed()) {
    const { top, bottom } = edgesOf(cell)
    const rowSpan = remaining(top, bottom, from, to)
    if (rowSpan === 0 || rowSpan === bottom - top) continue
    const path = [...at, cell.row, cell.index]
    editor.tf.setNodes({ rowSpan }, { at: path })
    if (top < from) continue
    editor.tf.moveNodes({ at: path, to: [...at, to, indexAt(cells, { row: to, column: cell.column })] })
  }
  for (let row = to - 1; row >= from; row--) editor.tf.removeNodes({ at: [...at, row] })
}

/** The same for columns. */
export function deleteColumns(editor: SlateEditor, at: Path, from: number, to: number) {
  const [table] = editor.api.node<Table>(at) ?? []
  if (!table) return
  for (const cell of placeCells(table).toReversed()) {
    const { left, right } = edgesOf(cell)
    const colSpan = remaining(left, right, from, to)
    const path = [...at, cell.row, cell.index]
    if (colSpan === 0) editor.tf.removeNodes({ at: path })
    else if (colSpan < right - left) editor.tf.setNodes({ colSpan }, { at: path })
  }
  const colSizes = table.colSizes?.filter((_, column) => column < from || column >= to)
  if (colSizes) editor.tf.setNodes({ colSizes }, { at })
}

/** Deletes the rows that merged cells cover whole: the editor can't show a row without a cell of its own. */
export function deleteCoveredRows(editor: SlateEditor, at: Path) {
  const [table] = editor.api.node<Table>(at) ?? []
  const own = new Set(table && placeCells(table).map(({ row }) => row))
  for (let row = (table?.children.length ?? 0) - 1; row >= 0; row--) {
    if (!own.has(row)) deleteRows(editor, at, row, row + 1)
  }
}
