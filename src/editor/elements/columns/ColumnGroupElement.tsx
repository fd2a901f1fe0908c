/*
 * Puts the columns of a group into one shared container.
 */
import type { ElementProps } from '../../surface/ElementProps.ts'

export const ColumnGroupElement = ({ attributes, children }: ElementProps) => (
  <div {...attributes} className="columns">
    {children}
  </div>
)
