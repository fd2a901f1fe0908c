import type { Path, SlateEditor } from 'platejs'
import type { Table } from '../../document/document.ts'
import { edgesOf, indexAt, placeCells } from '../../document/tableGrid.ts'
import { newCell } from '../../writing/blocks/newBlocks.ts'

/**
 * Inserts a column into a table. Merged cells that reach across it get wider. The framework would move these to the right, and
 * their text to another heading.
 */
export function insertColumn(editor: SlateEditor, at: Path, column: number) {
  const [table] = editor.api.node<Table>(at) ?? []
  if (!table) return
  const cells = placeCells(table)
  const across = cells.filter((cell) => cell.column < column && edgesOf(cell).right > column)
  for (const cell of across) {
    const { left, right } = edgesOf(cell)
    editor.tf.setNodes({ colSpan: right - left + 1 }, { at: [...at, cell.row, cell.index] })
  }
  for (const row of table.children.keys()) {
    const isCovered = across.map(edgesOf).some(({ top, bottom }) => top <= row && row < bottom)
    if (isCovered) continue
    const cell = newCell(row === 0 ? 'th' : 'td')
    editor.tf.insertNodes(cell, { at: [...at, row, indexAt(cells, { row, column })] })
  }
  if (table.colSizes) editor.tf.setNodes({ colSizes: table.colSizes.toSpliced(column, 0, 0) }, { at })
}
