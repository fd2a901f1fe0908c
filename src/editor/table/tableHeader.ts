import type { Path, SlateEditor } from 'platejs'
import type { Table, TableCell } from '../document/document.ts'

/**
 * Makes the first row of a table its header, after rows were moved, inserted or deleted: stored tables know no other. The
 * alignment of the columns moves along, since it is stored there.
 */
export function moveHeader(editor: SlateEditor, table: Path) {
  const rows = editor.api.node<Table>(table)?.[0].children ?? []
  const header = rows.find(({ children: [cell] }) => cell?.type === 'th')
  const isInPlace = header === rows[0] && rows.slice(1).every(({ children }) => children.every(isPlain))
  if (isInPlace) return
  const alignments = header?.children.map(({ columnAlign }) => columnAlign) ?? []
  for (const [row, { children }] of rows.entries()) {
    for (const [column, cell] of children.entries()) {
      const at = [...table, row, column]
      const type = row === 0 ? 'th' : 'td'
      const columnAlign = row === 0 ? alignments[column] : undefined
      if (cell.type !== type) editor.tf.setNodes({ type }, { at })
      if (cell.columnAlign === columnAlign) continue
      if (columnAlign) editor.tf.setNodes({ columnAlign }, { at })
      else editor.tf.unsetNodes('columnAlign', { at })
    }
  }
}

const isPlain = ({ type, columnAlign }: TableCell) => type === 'td' && !columnAlign
