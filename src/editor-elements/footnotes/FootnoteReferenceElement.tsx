import type { FootnoteReference } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'

export const FootnoteReferenceElement = ({
  attributes,
  element,
  children,
}: ElementProps<FootnoteReference>) => (
  <sup {...attributes} contentEditable={false} className="footnote">
    {element.identifier}
    {children}
  </sup>
)
