import './rule.css'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'

export const HorizontalRuleElement = ({ editor, attributes, element, children }: ElementProps) => (
  <div {...attributes} className="rule" data-selected={useIsSelected(editor, element) || undefined}>
    <hr contentEditable={false} />
    {children}
  </div>
)
