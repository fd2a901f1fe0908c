import type { Path, SlateEditor } from 'platejs'
import type { Table, TableCell } from '../../document/document.ts'
import { placeCells } from '../../document/tableGrid.ts'

type Alignments = ReadonlyMap<number, TableCell['columnAlign']>

/** The alignment of each column, which one row stores. */
export const alignmentsOf = (table: Pick<Table, 'children'>): Alignments =>
  new Map(
    placeCells(table).flatMap(({ cell, column }) => (cell.columnAlign ? [[column, cell.columnAlign]] : [])),
  )

/**
 * Makes the first row of a table its header, after rows were moved, inserted or deleted: stored tables know no other. The
 * alignment of the columns moves along, since it is stored there.
 */
export function moveHeader(editor: SlateEditor, at: Path, alignments?: Alignments) {
  const [table] = editor.api.node<Table>(at) ?? []
  if (!table) return
  const aligned = alignments ?? alignmentsOf(table)
  for (const { cell, row, column, index } of placeCells(table)) {
    const path = [...at, row, index]
    const type = row === 0 ? 'th' : 'td'
    const columnAlign = row === 0 ? aligned.get(column) : undefined
    if (cell.type !== type) editor.tf.setNodes({ type }, { at: path })
    if (cell.columnAlign === columnAlign) continue
    if (columnAlign) editor.tf.setNodes({ columnAlign }, { at: path })
    else editor.tf.unsetNodes('columnAlign', { at: path })
  }
}
