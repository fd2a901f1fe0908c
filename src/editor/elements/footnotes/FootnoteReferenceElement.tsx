/*
 * Shows a footnote's identifier as a superscript that cannot be edited, with the editor's own
 * children kept inside it.
 */
import type { FootnoteReference } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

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
