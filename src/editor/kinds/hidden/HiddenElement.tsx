import './hidden.css'
import type { ElementProps } from '../../surface/ElementProps.ts'

/** Markdown that is part of the document but not visible. */
export const HiddenElement = ({ attributes, children }: ElementProps) => (
  <span {...attributes} contentEditable={false} className="hidden-source">
    {children}
  </span>
)
