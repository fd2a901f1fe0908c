import { use } from 'react'
import type { TableCell } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { ColumnAlignments } from './columnAlignments.ts'

export function TableCellElement({ editor, attributes, element, children }: ElementProps<TableCell>) {
  const alignments = use(ColumnAlignments)
  const column = editor.api.findPath(element)?.at(-1) ?? 0
  const Cell = element.type
  return (
    <Cell
      {...attributes}
      data-table-cell-id={element.id}
      colSpan={element.colSpan}
      rowSpan={element.rowSpan}
      style={{
        background: element.background,
        textAlign: alignments[column],
      }}
    >
      {children}
    </Cell>
  )
}
