/*
 * Draws a column at its stored width, or at full width without one.
 */
import type { Column } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

export const ColumnElement = ({ attributes, element, children }: ElementProps<Column>) => (
  <div {...attributes} style={{ width: element.width ?? '100%' }}>
    {children}
  </div>
)
