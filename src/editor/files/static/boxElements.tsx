import { SlateElement, type SlateElementProps } from 'platejs/static'
import { codeBlockLanguageLabel } from '../../../markdown/code/codeBlockLanguages.ts'
import { translations } from '../../../texts/translations.ts'
import type { AppBlock, CodeBlock } from '../../document/document.ts'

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
