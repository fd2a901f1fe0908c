/*
 * Draws a callout with its icon outside the editable text, a light bulb where none is set, and the
 * block's own background colour.
 */
import type { Callout } from '../document.ts'
import type { ElementProps } from '../surface/ElementProps.ts'

export const CalloutElement = ({ attributes, element, children }: ElementProps<Callout>) => (
  <div
    {...attributes}
    className="callout"
    style={{ ...attributes.style, backgroundColor: element.backgroundColor }}
  >
    <span contentEditable={false} className="callout-icon">
      {element.icon || '💡'}
    </span>
    <div>{children}</div>
  </div>
)
