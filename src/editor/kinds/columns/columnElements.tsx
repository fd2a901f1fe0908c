import './columns.css'
import type { Column } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

export const ColumnGroupElement = ({ attributes, children }: ElementProps) => (
  <div {...attributes} className="columns">
    {children}
  </div>
)

export const ColumnElement = ({ attributes, element, children }: ElementProps<Column>) => (
  <div {...attributes} data-column style={{ width: element.width ?? '100%' }}>
    {children}
  </div>
)
