import type { ElementProps } from '../editor/surface/ElementProps.ts'
import { useIsSelected } from '../editor/surface/selectedVoids.ts'

export const HorizontalRuleElement = ({ editor, attributes, element, children }: ElementProps) => (
  <div {...attributes} className="rule" data-selected={useIsSelected(editor, element) || undefined}>
    <hr contentEditable={false} />
    {children}
  </div>
)
