/*
 * Shows a footnote's identifier beside its text; the identifier is not editable, so typing changes
 * the text alone.
 */
import type { FootnoteDefinition } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

export const FootnoteDefinitionElement = ({
  attributes,
  element,
  children,
}: ElementProps<FootnoteDefinition>) => (
  <div {...attributes} className="footnote-definition">
    <span contentEditable={false} className="footnote">
      {element.identifier}
    </span>
    <div>{children}</div>
  </div>
)
