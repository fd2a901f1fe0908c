import { SlateElement, type SlateElementProps } from 'platejs/static'
import { codeBlockLanguageLabel } from '../../../markdown/code/codeBlockLanguages.ts'
import { translations } from '../../../texts/translations.ts'
import type { AppBlock, Callout, CodeBlock } from '../../document/document.ts'

export const emojiFonts =
  '"Apple Color Emoji", "Segoe UI Emoji", NotoColorEmoji, "Noto Color Emoji", "Segoe UI Symbol", "Android Emoji", EmojiSymbols'

export const CalloutElementStatic = ({ children, ...props }: SlateElementProps<Callout>) => (
  <SlateElement {...props} className="callout" style={{ backgroundColor: props.element.backgroundColor }}>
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

export function CodeBlockElementStatic({ children, ...props }: SlateElementProps<CodeBlock>) {
  const language = codeBlockLanguageLabel(props.element.lang)
  return (
    <SlateElement {...props} className="static-code">
      {language && <small contentEditable={false}>{language}</small>}
      <pre>
        <code>{children}</code>
      </pre>
    </SlateElement>
  )
}

export const CodeLineElementStatic = (props: SlateElementProps) => <SlateElement {...props} />

/** The fallback that an App stored in the note. */
export const AppBlockElementStatic = ({ children, ...props }: SlateElementProps<AppBlock>) => (
  <SlateElement {...props} className="app-block">
    <small>{translations.t('app-content')}</small>
    <strong>{props.element.fallback.title}</strong>
    {props.element.fallback.summary && <span>{props.element.fallback.summary}</span>}
    {children}
  </SlateElement>
)

/** Markdown that renders nothing. It stays in the page, so that an import brings it back. */
export const HiddenElementStatic = (props: SlateElementProps) => (
  <SlateElement {...props} as="span" style={{ display: 'none' }} />
)
