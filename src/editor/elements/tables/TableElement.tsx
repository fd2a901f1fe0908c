import { useMemo } from 'react'
import type { Table } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { ColumnAlignments } from './columnAlignments.ts'

export function TableElement({ attributes, element, children }: ElementProps<Table>) {
  const [header] = element.children
  const alignments = useMemo(() => header?.children.map(({ columnAlign }) => columnAlign) ?? [], [header])
  return (
    <div {...attributes} className="table-block" style={{ paddingLeft: element.marginLeft }}>
      <table>
        {element.colSizes && (
          <colgroup>
            {element.colSizes.map((width, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
              <col key={index} style={width ? { width } : undefined} />
            ))}
          </colgroup>
        )}
        <ColumnAlignments value={alignments}>
          <tbody>{children}</tbody>
        </ColumnAlignments>
      </table>
    </div>
  )
}
