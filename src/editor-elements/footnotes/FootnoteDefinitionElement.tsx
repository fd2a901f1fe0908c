import type { FootnoteDefinition } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'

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
