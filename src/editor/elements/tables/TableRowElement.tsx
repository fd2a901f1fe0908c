import type { TableRow } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

export const TableRowElement = ({ attributes, element, children }: ElementProps<TableRow>) => (
  <tr {...attributes} style={element.size ? { height: element.size } : undefined}>
    {children}
  </tr>
)
