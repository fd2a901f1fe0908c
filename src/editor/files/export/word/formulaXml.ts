import { wordAccents } from '../../wordAccents.ts'
import { escapeXml } from '../xmlText.ts'

/** A formula for Word, made of the one that the typesetter writes for screen readers. */
export function formulaXml(math: Element): string {
  const formula = tag('oMath', rowXml(math))
  return math.getAttribute('display') === 'block' ? tag('oMathPara', formula) : formula
}

const tag = (name: string, ...parts: string[]) => `<m:${name}>${parts.join('')}</m:${name}>`
const setting = (name: string, value: string) => `<m:${name} m:val="${escapeXml(value)}"/>`

const run = (text: string, format = '') =>
  text && tag('r', format && tag('rPr', format), `<m:t xml:space="preserve">${escapeXml(text)}</m:t>`)

/** Signs that Word draws as high as what follows them, with their limits. */
const isSum = (element: Element | undefined) => /^[∏∐∑∫-∰⋀-⋃⨀-⨆]$/.test(element?.textContent ?? '')

const setsOfNumbers: Record<string, string> = { C: 'ℂ', N: 'ℕ', P: 'ℙ', Q: 'ℚ', R: 'ℝ', Z: 'ℤ' }

const isFence = (element: Element | undefined) => element?.getAttribute('fence') === 'true'

/** Word has other signs for the lines around an absolute value and a norm. */
const bracketOf = (fence: Element | undefined) =>
  (fence?.textContent ?? '').replace('∣', '|').replace('∥', '‖')

/** The parts of a formula that stand side by side. */
function rowXml({ children }: Element): string {
  const parts = [...children]
  const from = isFence(parts[0]) ? parts.shift() : undefined
  const to = isFence(parts.at(-1)) ? parts.pop() : undefined
  let xml = ''
  for (let part = parts.shift(); part; part = parts.shift()) {
    const [sign, below, above] = part.children
    if (!sign || !isSum(sign)) xml += partXml(part)
    else {
      const isAbove = /^m(?:sup|over)$/.test(part.localName)
      const limits = isAbove ? [undefined, below] : [below, above]
      xml += sumXml(sign, limits, parts.shift())
    }
  }
  if (!from && !to) return xml
  const signs = setting('begChr', bracketOf(from)) + setting('endChr', bracketOf(to))
  return tag('d', tag('dPr', signs), tag('e', xml))
}

function sumXml(sign: Element, [below, above]: (Element | undefined)[], summed?: Element): string {
  const hidden = (below ? '' : setting('subHide', '1')) + (above ? '' : setting('supHide', '1'))
  return tag(
    'nary',
    tag('naryPr', setting('chr', sign.textContent), hidden),
    tag('sub', below ? partXml(below) : ''),
    tag('sup', above ? partXml(above) : ''),
    tag('e', summed ? partXml(summed) : ''),
  )
}

/** Builds an element of Word whose parts are those of the given one, in their order. */
const built =
  (name: string, ...parts: string[]) =>
  ({ children }: Element) =>
    tag(name, ...parts.map((part, index) => tag(part, children[index] ? partXml(children[index]) : '')))

const writers: Record<string, (element: Element) => string> = {
  mi(letter) {
    const text = letter.textContent
    const variant = letter.getAttribute('mathvariant')
    if (variant === 'double-struck') return run(setsOfNumbers[text] ?? text)
    return run(text, variant === 'normal' || text.length > 1 ? setting('sty', 'p') : '')
  },
  mn: ({ textContent }) => run(textContent),
  // An invisible sign stands between a function and what it applies to.
  mo: ({ textContent }) => run(textContent.replace('\u2061', '')),
  mtext: ({ textContent }) => run(textContent, '<m:nor/>'),
  mspace: () => run(' '),
  annotation: () => '',
  mfrac(fraction) {
    const hasLine = !fraction.getAttribute('linethickness')?.startsWith('0')
    const format = hasLine ? '' : tag('fPr', setting('type', 'noBar'))
    return built('f', 'num', 'den')(fraction).replace('<m:f>', `<m:f>${format}`)
  },
  msup: built('sSup', 'e', 'sup'),
  msub: built('sSub', 'e', 'sub'),
  msubsup: built('sSubSup', 'e', 'sub', 'sup'),
  msqrt: (root) => tag('rad', tag('radPr', setting('degHide', '1')), '<m:deg/>', tag('e', rowXml(root))),
  mroot: ({ children: [root, degree] }) =>
    tag('rad', tag('deg', degree ? partXml(degree) : ''), tag('e', root ? partXml(root) : '')),
  munder: built('limLow', 'e', 'lim'),
  mover(element) {
    const [letter, sign] = element.children
    if (element.getAttribute('accent') !== 'true' || !letter || !sign)
      return built('limUpp', 'e', 'lim')(element)
    const [, , accent] = wordAccents.find(([, typeset]) => typeset === sign.textContent) ?? []
    return tag('acc', tag('accPr', setting('chr', accent ?? sign.textContent)), tag('e', partXml(letter)))
  },
  munderover({ children: [base, below, above] }) {
    const lower = tag('limLow', tag('e', base ? partXml(base) : ''), tag('lim', below ? partXml(below) : ''))
    return tag('limUpp', tag('e', lower), tag('lim', above ? partXml(above) : ''))
  },
  mtable(table) {
    const rows = Array.from(table.children, (row) => Array.from(row.children, rowXml))
    // Lines of a calculation, which stand below each other at a sign.
    return table.getAttribute('columnalign')?.startsWith('right left')
      ? tag('eqArr', ...rows.map((cells) => tag('e', cells.join(run('&')))))
      : tag('m', ...rows.map((cells) => tag('mr', ...cells.map((cell) => tag('e', cell)))))
  },
}

function partXml(element: Element): string {
  const write = Object.hasOwn(writers, element.localName) ? writers[element.localName] : undefined
  return write ? write(element) : rowXml(element)
}
