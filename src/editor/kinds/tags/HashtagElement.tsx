import './tags.css'
import { isAppleSystem } from '../../../platform/appleSystem.ts'
import type { Mention } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { useIsSelected } from '../../surface/selectedVoids.ts'

/** A tag. It has the marks of the text around it, and is selected and deleted as a whole. */
export function HashtagElement({ editor, attributes, element, children }: ElementProps<Mention>) {
  const [text] = element.children
  const isSelected = useIsSelected(editor, element)
  // The position of the void's text node decides whether an input method can compose next to the tag.
  return (
    <span
      {...attributes}
      dir="auto"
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
