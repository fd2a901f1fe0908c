import type { TableCell } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'

export function TableCellElement({ attributes, element, children }: ElementProps<TableCell>) {
  const Cell = element.type
  return (
    <Cell
      {...attributes}
      data-table-cell-id={element.id}
      colSpan={element.colSpan}
      rowSpan={element.rowSpan}
      style={element.background ? { background: element.background } : undefined}
    >
      {children}
    </Cell>
  )
}
