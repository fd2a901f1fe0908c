import { isAppleSystem } from '../../../platform/appleSystem.ts'
import type { Mention } from '../../document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'

/** A tag. It carries the marks of the text around it, and is taken or left as one piece. */
export function HashtagElement({ editor, attributes, element, children }: ElementProps<Mention>) {
  const [text] = element.children
  const isSelected = useIsSelected(editor, element)
  // Where the caret's own text stands decides whether an input method can write next to the tag.
  return (
    <span
      {...attributes}
      contentEditable={false}
      draggable
      className="quenzo-tag"
      data-value={element.value}
      data-selected={isSelected || undefined}
      style={{
        fontWeight: text?.bold ? 700 : undefined,
        fontStyle: text?.italic ? 'italic' : undefined,
        textDecoration: text?.underline ? 'underline' : undefined,
      }}
    >
      {isAppleSystem && children}#{element.value}
      {!isAppleSystem && children}
    </span>
  )
}
