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

/** By the typesetter's names. They tell a vector from a number. */
const letterStyles: Record<string, string> = {
  normal: setting('sty', 'p'),
  bold: setting('sty', 'b'),
  'bold-italic': setting('sty', 'bi'),
  script: setting('scr', 'script'),
  fraktur: setting('scr', 'fraktur'),
}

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

/** A brace over or under something, which Word draws as wide as that. */
function braceXml({ localName, children: [braced, sign] }: Element): string | undefined {
  if (!braced || !sign || !/^[⏞⏟]$/.test(sign.textContent)) return
  // Without the last setting, the brace would stand on the line, and what is below it deeper.
  const place = localName === 'mover' ? setting('pos', 'top') + setting('vertJc', 'bot') : ''
  return tag(
    'groupChr',
    tag('groupChrPr', setting('chr', sign.textContent), place),
    tag('e', partXml(braced)),
  )
}

const writers: Record<string, (element: Element) => string> = {
  mi(letter) {
    const text = letter.textContent
    const variant = letter.getAttribute('mathvariant') ?? (text.length > 1 ? 'normal' : 'italic')
    if (variant === 'double-struck') return run(setsOfNumbers[text] ?? text)
    return run(text, letterStyles[variant])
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
  munder: (element) => braceXml(element) ?? built('limLow', 'e', 'lim')(element),
  mover(element) {
    const [letter, sign] = element.children
    if (element.getAttribute('accent') !== 'true' || !letter || !sign)
      return braceXml(element) ?? built('limUpp', 'e', 'lim')(element)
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
  // The typesetter calls it a sign if something stands above or below one.
  const isGroup = /^m[io]$/.test(element.localName) && element.childElementCount > 0
  return write && !isGroup ? write(element) : rowXml(element)
}
