import { SlateElement, type SlateElementProps } from 'platejs/static'
import { type CSSProperties, createContext, use } from 'react'
import type { Table, TableCell, TableRow } from '../../document/document.ts'
import { columnWidths, placeCells, spansOf } from '../../document/tableGrid.ts'
import { cellColors, hiddenBorders } from '../../kinds/table/tableElements.tsx'
import { alignmentsOf } from '../../writing/blocks/tableHeader.ts'

/** What a cell owes to its column. */
const ColumnStyles = createContext(new Map<TableCell, CSSProperties>())

export function TableElementStatic({ children, ...props }: SlateElementProps<Table>) {
  const { element } = props
  const width = columnWidths(element).reduce((sum, column) => sum + column, 0)
  return (
    <SlateElement {...props} className="static-table" style={{ paddingInlineStart: element.marginLeft }}>
      <table style={{ minWidth: width }}>
        <ColumnStyles value={columnStyles(element)}>
          <tbody>{children}</tbody>
        </ColumnStyles>
      </table>
    </SlateElement>
  )
}

function columnStyles(table: Table) {
  const alignments = alignmentsOf(table)
  return new Map(
    placeCells(table).map(({ cell, column }) => {
      const sizes = table.colSizes?.slice(column, column + spansOf(cell).columns) ?? []
      const width = sizes.reduce((sum, size) => sum + size, 0)
      const style: CSSProperties = {
        width: width || undefined,
        minWidth: width || 120,
        maxWidth: width || 240,
        textAlign: alignments.get(column),
      }
      return [cell, style]
    }),
  )
}

export const TableRowElementStatic = (props: SlateElementProps<TableRow>) => (
  <SlateElement {...props} as="tr" style={{ height: props.element.size || undefined }} />
)

export function TableCellElementStatic({ children, ...props }: SlateElementProps<TableCell>) {
  const { element } = props
  return (
    <SlateElement
      {...props}
      as={element.type}
      attributes={{ ...props.attributes, colSpan: element.colSpan, rowSpan: element.rowSpan }}
      style={{
        ...cellColors(element),
        ...use(ColumnStyles).get(element),
        ...hiddenBorders(element),
      }}
    >
      {children}
    </SlateElement>
  )
}
