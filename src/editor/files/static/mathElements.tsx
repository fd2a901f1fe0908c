import { SlateElement, type SlateElementProps } from 'platejs/static'
import { typesetSafely } from '../../../markdown/math/typesetSafely.ts'
import { translations } from '../../../texts/translations.ts'
import type { Equation, InlineEquation } from '../../document/document.ts'
import { formulaOptions } from '../../kinds/math/formulaOptions.ts'
import { StaticIcon } from './StaticIcon.tsx'

export const EquationElementStatic = ({ children, ...props }: SlateElementProps<Equation>) => (
  <SlateElement {...props} className="static-equation">
    {props.element.texExpression ? (
      <Formula expression={props.element.texExpression} />
    ) : (
      <div className="static-empty">
        <StaticIcon name="equation" size={20} /> {translations.t('add-tex-equation')}
      </div>
    )}
    {children}
  </SlateElement>
)

export const InlineEquationElementStatic = ({ children, ...props }: SlateElementProps<InlineEquation>) => (
  <SlateElement {...props} as="span" className="static-inline-equation">
    {props.element.texExpression && <Formula expression={props.element.texExpression} />}
    {children}
  </SlateElement>
)

function Formula({ expression }: { expression: string }) {
  const html = typesetSafely(expression, formulaOptions)
  if (!html) return <code>{expression}</code>
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given
  return <span dangerouslySetInnerHTML={{ __html: html }} />
}
