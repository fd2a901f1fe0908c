import type { TableRow } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'

export const TableRowElement = ({ attributes, element, children }: ElementProps<TableRow>) => (
  <tr {...attributes} style={element.size ? { height: element.size } : undefined}>
    {children}
  </tr>
)
