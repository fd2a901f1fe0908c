import type { NodeComponent } from 'platejs'
import { SlateElement, type SlateElementProps, SlateLeaf, type SlateLeafProps } from 'platejs/static'
import type { CSSProperties } from 'react'
import { typesetSafely } from '../../../markdown/math/typesetSafely.ts'
import { translations } from '../../../texts/translations.ts'
import type { Column, Equation, InlineEquation } from '../../document/document.ts'
import { CalloutElementDocx } from '../../kinds/callout/CalloutElementDocx.tsx'
import { headingsOf } from '../../kinds/contents/headings.ts'
import { formulaOptions } from '../../kinds/math/formulaOptions.ts'
import { docxCodeColors, toNonBreakingSpaces } from './docxCodeColors.ts'
import { EditorStaticKit } from './EditorStaticKit.tsx'

const codeFont = { fontFamily: "'Courier New', Consolas, monospace", fontSize: '10pt' }
const formulaFont = 'Cambria Math, Consolas, monospace'

export const CodeBlockElementDocx = ({ children, ...props }: SlateElementProps) => (
  <SlateElement {...props}>
    <div
      style={{ backgroundColor: '#f5f5f5', border: '1px solid #e0e0e0', margin: '8pt 0', padding: '12pt' }}
    >
      {children}
    </div>
  </SlateElement>
)

export const CodeLineElementDocx = (props: SlateElementProps) => (
  <SlateElement {...props} as="p" style={{ ...codeFont, margin: 0, padding: 0 }} />
)

/** A token of code. Of its kinds, the last one with a colour wins. */
export function CodeSyntaxLeafDocx({ children: _, ...props }: SlateLeafProps) {
  const kinds = String(props.leaf.className)
    .split(' ')
    .map((name) => name.replace(/^hljs-/, ''))
  const style: CSSProperties = {
    ...codeFont,
    color: kinds.map((kind) => docxCodeColors[kind]).findLast(Boolean),
    fontWeight: kinds.some((kind) => kind === 'strong' || kind === 'section') ? 'bold' : undefined,
    fontStyle: kinds.includes('emphasis') ? 'italic' : undefined,
  }
  return (
    <SlateLeaf {...props} style={style}>
      {toNonBreakingSpaces(props.leaf.text)}
    </SlateLeaf>
  )
}

export const ColumnGroupElementDocx = ({ children, ...props }: SlateElementProps) => (
  <SlateElement {...props}>
    <table style={{ width: '100%', borderCollapse: 'collapse', border: 'none', tableLayout: 'fixed' }}>
      <tbody>
        <tr>{children}</tr>
      </tbody>
    </table>
  </SlateElement>
)

export const ColumnElementDocx = (props: SlateElementProps<Column>) => (
  <SlateElement
    {...props}
    as="td"
    style={{
      width: props.element.width ?? 'auto',
      verticalAlign: 'top',
      padding: '4px 8px',
      border: 'none',
    }}
  />
)

export const EquationElementDocx = ({ children: _, ...props }: SlateElementProps<Equation>) => (
  <SlateElement {...props}>
    {props.element.texExpression ? (
      <p style={{ textAlign: 'center', fontFamily: formulaFont, fontSize: '12pt', margin: '8pt 0' }}>
        <Formula expression={props.element.texExpression} isOnOwnLine />
      </p>
    ) : (
      <p style={{ color: '#888', fontStyle: 'italic' }}>[Empty equation]</p>
    )}
  </SlateElement>
)

export const InlineEquationElementDocx = ({ children: _, ...props }: SlateElementProps<InlineEquation>) => (
  <SlateElement {...props} as="span">
    {props.element.texExpression ? (
      <span style={{ fontFamily: formulaFont }}>
        <Formula expression={props.element.texExpression} />
      </span>
    ) : (
      <span style={{ color: '#888', fontStyle: 'italic' }}>[equation]</span>
    )}
  </SlateElement>
)

/** A wrong formula stays as it is written. */
function Formula({ expression, isOnOwnLine = false }: { expression: string; isOnOwnLine?: boolean }) {
  const options = { ...formulaOptions, displayMode: isOnOwnLine, output: 'mathml' } as const
  // For screen readers, the typesetter would write ℝ as R.
  const source = expression.replace(/[ℂℍℕℙℚℝℤ]/g, (set) => `\\mathbb{${set.normalize('NFKC')}}`)
  const html = typesetSafely(source, options)
  if (!html?.includes('<math')) return expression
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given
  return <span dangerouslySetInnerHTML={{ __html: html }} />
}

const indentOfDepth = ['0', '0', '24pt', '48pt']

export function TocElementDocx({ children: _, ...props }: SlateElementProps) {
  const headings = headingsOf(props.editor)
  return (
    <SlateElement {...props} style={{ marginBottom: '12pt', padding: '8pt 0' }}>
      {headings.map(({ id, depth, title }) => (
        <p key={id} style={{ margin: '4pt 0', marginLeft: indentOfDepth[depth] ?? '0' }}>
          <a href={`#${id}`} style={{ color: '#0066cc', textDecoration: 'underline' }}>
            {title}
          </a>
        </p>
      ))}
      {headings.length === 0 && (
        <p style={{ color: '#666', fontSize: '10pt' }}>{translations.t('create-heading-for-contents')}</p>
      )}
    </SlateElement>
  )
}

const components: Record<string, NodeComponent> = {
  code_block: CodeBlockElementDocx,
  code_line: CodeLineElementDocx,
  code_syntax: CodeSyntaxLeafDocx,
  column_group: ColumnGroupElementDocx,
  column: ColumnElementDocx,
  callout: CalloutElementDocx,
  equation: EquationElementDocx,
  inline_equation: InlineEquationElementDocx,
  toc: TocElementDocx,
}

/** The elements of `EditorStaticKit`, with other components for what Word can't show in the same form. */
export const DocxExportKit = EditorStaticKit.map((plugin) => {
  const component = components[plugin.key]
  return component ? plugin.withComponent(component) : plugin
})
