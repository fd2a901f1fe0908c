import { createContext, use, useMemo } from 'react'
import { readableForeground } from '../../../stores/user/themePalette.ts'
import type { Table, TableCell, TableRow } from '../../document/document.ts'
import { columnOf, columnWidths } from '../../document/tableGrid.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { alignmentsOf } from '../../writing/blocks/tableHeader.ts'

/** The alignment of each column, which only the header cells store. */
const ColumnAlignments = createContext<ReturnType<typeof alignmentsOf>>(new Map())

/** That of a note on the whole screen. */
const textWidth = 720

export function TableElement({ attributes, element, children }: ElementProps<Table>) {
  const [header] = element.children
  const alignments = useMemo(() => alignmentsOf({ children: header ? [header] : [] }), [header])
  const widths = columnWidths(element)
  const width = widths.reduce((sum, width) => sum + width, 0)
  return (
    <div
      {...attributes}
      className="table-block"
      data-wide={width > textWidth || undefined}
      style={{ ...attributes.style, paddingInlineStart: element.marginLeft }}
    >
      <table style={{ width }}>
        <colgroup>
          {widths.map((width, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a column is identified by its index
            <col key={index} style={{ width }} />
          ))}
        </colgroup>
        <ColumnAlignments value={alignments}>
          <tbody>{children}</tbody>
        </ColumnAlignments>
      </table>
    </div>
  )
}

export const TableRowElement = ({ attributes, element, children }: ElementProps<TableRow>) => (
  <tr {...attributes} style={element.size ? { height: element.size } : undefined}>
    {children}
  </tr>
)

export function TableCellElement({ editor, attributes, element, children }: ElementProps<TableCell>) {
  const alignments = use(ColumnAlignments)
  const at = alignments.size > 0 ? editor.api.findPath(element) : undefined
  const [table] = (at && editor.api.node<Table>(at.slice(0, -2))) ?? []
  const Cell = element.type
  return (
    <Cell
      {...attributes}
      data-table-cell-id={element.id}
      colSpan={element.colSpan}
      rowSpan={element.rowSpan}
      style={{
        ...cellColors(element),
        textAlign: table && alignments.get(columnOf(table, element)),
        ...hiddenBorders(element),
      }}
    >
      {children}
    </Cell>
  )
}

/** The colour of text follows the theme, and would not be readable on every background. */
export const cellColors = ({ background }: TableCell) =>
  background && { backgroundColor: background, color: readableForeground(background) }

/** A hidden border wins over that of the neighbour, with which it is one line. */
export const hiddenBorders = ({ borders }: TableCell) =>
  borders && {
    borderTopStyle: borders.top?.size === 0 ? ('hidden' as const) : undefined,
    borderRightStyle: borders.right?.size === 0 ? ('hidden' as const) : undefined,
    borderBottomStyle: borders.bottom?.size === 0 ? ('hidden' as const) : undefined,
    borderLeftStyle: borders.left?.size === 0 ? ('hidden' as const) : undefined,
  }
