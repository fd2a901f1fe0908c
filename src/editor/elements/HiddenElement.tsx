import type { ElementProps } from '../surface/ElementProps.ts'

/** Takes part in the document without being seen. */
export const HiddenElement = ({ attributes, children }: ElementProps) => (
  <span {...attributes} contentEditable={false} className="hidden-source">
    {children}
  </span>
)
