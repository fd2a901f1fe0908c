import { SlateElement, type SlateElementProps } from 'platejs/static'
import { calloutLooks } from '../../../ui/textStyle.ts'
import type { Callout } from '../../document/document.ts'

export const emojiFonts =
  '"Apple Color Emoji", "Segoe UI Emoji", NotoColorEmoji, "Noto Color Emoji", "Segoe UI Symbol", "Android Emoji", EmojiSymbols'

/** A callout in exported pages and pictures. */
export const CalloutElementStatic = ({ children, ...props }: SlateElementProps<Callout>) => (
  <SlateElement {...props} {...calloutLooks(props.element.backgroundColor)}>
    <span
      data-plate-prevent-deserialization
      className="callout-icon"
      style={{ width: 24, fontSize: 18, fontFamily: emojiFonts }}
    >
      {props.element.icon || '💡'}
    </span>
    <div>{children}</div>
  </SlateElement>
)
