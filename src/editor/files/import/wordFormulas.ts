import { wordAccents } from '../wordAccents.ts'
import { childrenOf } from './wordXml.ts'

/** The reader's rules for the runs that stand in for formulas. */
export const formulaRules = [
  "r.TexFormula => span.formula[role='img']:fresh",
  "r.TexBlock => span.formula[role='img'][data-block='true']:fresh",
]

/** Replaces the formulas of a Word document by runs with their TeX: the reader leaves formulas out. */
export function storeFormulas(page: Document) {
  const create = (name: string) => page.createElementNS(page.documentElement.namespaceURI, name)
  for (const formula of Array.from(page.getElementsByTagName('m:oMath'))) {
    const [run, format, style, text] = [create('w:r'), create('w:rPr'), create('w:rStyle'), create('w:t')]
    const isOnOwnLine = formula.parentElement?.tagName === 'm:oMathPara'
    style.setAttributeNS(style.namespaceURI, 'w:val', isOnOwnLine ? 'TexBlock' : 'TexFormula')
    text.textContent = texOf(formula)
    format.append(style)
    run.append(format, text)
    formula.replaceWith(run)
  }
  for (const line of Array.from(page.getElementsByTagName('m:oMathPara'))) line.replaceWith(...line.children)
}

/** Names the formulas of the converted page by their source, as those of notes are. */
export function nameFormulas(page: ParentNode) {
  for (const formula of page.querySelectorAll('.formula')) formula.ariaLabel = formula.textContent
}

const functions =
  /(?<![a-z])(arc(?:sin|cos|tan)|sin|cos|tan|cot|sinh|cosh|tanh|log|ln|lg|exp|lim|max|min|det|gcd)(?![a-z]) ?/g

const escaped = (text: string) => text.replace(/\\/g, '\\backslash ').replace(/[{}%$#_]/g, '\\$&')

/** A part of a formula, in braces. */
const group = (element: Element, name: string) => `{${texOf(childrenOf(element, name)[0])}}`

/** The base of a power, or what stands above or below it. */
function term(element: Element, name: string, sign = '') {
  const text = texOf(childrenOf(element, name)[0])
  if (sign && !text) return ''
  return sign + (text.length === 1 ? text : `{${text}}`)
}

const scripts = (element: Element) => term(element, 'm:sub', '_') + term(element, 'm:sup', '^')

/** A property, such as the sign of a sum. Returns an empty text for a sign that is left out. */
const settingOf = (element: Element, name: string) => {
  const [settings] = childrenOf(element, `${element.tagName}Pr`)
  return childrenOf(settings, name)[0]?.getAttribute('m:val') ?? undefined
}

/** By the sign in Word. As they stand, these would make an error of the whole formula. */
const brackets: Record<string, string> = { '': '.', '∣': '|', '‖': '\\|', '∥': '\\|' }
const bracket = (sign: string) => brackets[sign] ?? escaped(sign)

/** Styles of letters, which tell a vector from a number. */
const letterStyles: Record<string, string> = {
  b: 'mathbf',
  bi: 'boldsymbol',
  script: 'mathcal',
  fraktur: 'mathfrak',
  'double-struck': 'mathbb',
}

/** What stands above or below something. Only limits have it there by themselves: with others, it would be a power. */
const beside =
  (place: 'over' | 'under', sign: string) =>
  (element: Element): string => {
    const base = texOf(childrenOf(element, 'm:e')[0])
    return /^\\[a-z]+ $/.test(base)
      ? base + term(element, 'm:lim', sign)
      : `\\${place}set${group(element, 'm:lim')}{${base}}`
  }

const rowsOf = (rows: string[], kind: string) => `\\begin{${kind}}${rows.join('\\\\ ')}\\end{${kind}}`

const writers: Record<string, (element: Element) => string> = {
  'm:r'(run) {
    const text = childrenOf(run, 'm:t')
      .map(({ textContent }) => textContent)
      .join('')
    if (childrenOf(childrenOf(run, 'm:rPr')[0], 'm:nor')[0]) return `\\text{${escaped(text)}}`
    const tex = escaped(text).replace(functions, '\\$1 ')
    const [script, weight] = ['m:scr', 'm:sty'].map((name) => letterStyles[settingOf(run, name) ?? ''])
    const style = script ?? weight
    return style ? `\\${style}{${tex}}` : tex
  },
  'm:f'(fraction) {
    const [above, below] = [group(fraction, 'm:num'), group(fraction, 'm:den')]
    const kind = settingOf(fraction, 'm:type')
    if (kind === 'lin' || kind === 'skw') return `${above}/${below}`
    return kind === 'noBar' ? `{${above}\\atop ${below}}` : `\\frac${above}${below}`
  },
  'm:sSup': (power) => term(power, 'm:e') + scripts(power),
  'm:sSub': (power) => term(power, 'm:e') + scripts(power),
  'm:sSubSup': (power) => term(power, 'm:e') + scripts(power),
  'm:sPre': (power) => `{}${scripts(power)}${term(power, 'm:e')}`,
  'm:rad'(root) {
    const degree = texOf(childrenOf(root, 'm:deg')[0])
    return `\\sqrt${degree && `[${degree}]`}${group(root, 'm:e')}`
  },
  'm:nary': (sum) => `${settingOf(sum, 'm:chr') ?? '∫'}${scripts(sum)}${group(sum, 'm:e')}`,
  'm:d'(brackets) {
    const [from, between, to] = ['m:begChr', 'm:sepChr', 'm:endChr'].map((name) => settingOf(brackets, name))
    const parts = childrenOf(brackets, 'm:e').map(texOf)
    return `\\left${bracket(from ?? '(')}${parts.join(between ?? '|')}\\right${bracket(to ?? ')')}`
  },
  'm:limLow': beside('under', '_'),
  'm:limUpp': beside('over', '^'),
  'm:groupChr'(marked) {
    const sign = settingOf(marked, 'm:chr') ?? '⏟'
    const place = settingOf(marked, 'm:pos') === 'top' ? 'over' : 'under'
    const mark = /^[⏞⏟]$/.test(sign) ? 'brace' : `set{${escaped(sign)}}`
    return `\\${place}${mark}${group(marked, 'm:e')}`
  },
  'm:acc'(letter) {
    const sign = settingOf(letter, 'm:chr') ?? '\u0302'
    const [name] = wordAccents.find(([, , ofWord]) => ofWord === sign) ?? []
    const text = group(letter, 'm:e')
    if (sign === '\u033F') return `\\overline{\\overline${text}}`
    // The typesetter refuses a whole formula for an accent that it doesn't know.
    return name ? `\\${name}${text}` : text
  },
  'm:bar': (letter) =>
    `\\${settingOf(letter, 'm:pos') === 'top' ? 'over' : 'under'}line${group(letter, 'm:e')}`,
  'm:eqArr': (lines) => rowsOf(childrenOf(lines, 'm:e').map(texOf), 'aligned'),
  'm:m': (matrix) =>
    rowsOf(
      childrenOf(matrix, 'm:mr').map((row) => childrenOf(row, 'm:e').map(texOf).join('&')),
      'matrix',
    ),
}

/** The TeX of a formula of Word, or of a part of one. What is unknown leaves what it holds. */
function texOf(element: Element | undefined): string {
  if (!element) return ''
  const write = Object.hasOwn(writers, element.tagName) ? writers[element.tagName] : undefined
  return write?.(element) ?? Array.from(element.children, texOf).join('')
}
