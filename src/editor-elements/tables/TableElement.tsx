import type { Table } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'

export function TableElement({ attributes, element, children }: ElementProps<Table>) {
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
        <tbody>{children}</tbody>
      </table>
    </div>
  )
}
