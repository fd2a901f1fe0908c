import { ownDirection } from '../../../../texts/ownDirection.ts'
import { escapeXml } from '../xmlText.ts'
import { formulaXml } from './formulaXml.ts'
import { hexColor } from './hexColor.ts'
import type { WordDocument } from './WordDocument.ts'

/** Run properties, by their name in the file. The order does not matter there. */
export type RunFormat = Readonly<Record<string, string>>

const on = (name: string) => ({ [name]: `<w:${name}/>` })
const shaded = (fill: string) => ({ shd: `<w:shd w:val="clear" w:color="auto" w:fill="${fill}"/>` })
const font = (family: string) => ({
  rFonts: `<w:rFonts w:ascii="${family}" w:hAnsi="${family}" w:cs="${family}"/>`,
})
const underlined = { u: '<w:u w:val="single"/>' }
const aligned = (side: string) => ({ vertAlign: `<w:vertAlign w:val="${side}"/>` })
const styled = (style: string) => ({ rStyle: `<w:rStyle w:val="${style}"/>` })
const monospaced = { ...font('Courier New'), ...shaded('F0F0F0') }

const formats: Record<string, RunFormat> = {
  strong: on('b'),
  b: on('b'),
  em: on('i'),
  i: on('i'),
  u: underlined,
  ins: underlined,
  s: on('strike'),
  del: on('strike'),
  sub: aligned('subscript'),
  sup: aligned('superscript'),
  mark: { highlight: '<w:highlight w:val="yellow"/>' },
  code: { ...styled('InlineCode'), ...monospaced },
  kbd: { ...styled('Key'), ...monospaced },
}

/** The format of the text in an element: that around it, with its tag's and its own styles. */
export function formatInside(element: HTMLElement, outer: RunFormat): RunFormat {
  if (element.localName === 'a') return { ...styled('Hyperlink'), ...outer }
  const { fontWeight, fontStyle, textDecoration, fontFamily, fontSize, color, backgroundColor } =
    element.style
  const format: Record<string, string> = { ...outer, ...formats[element.localName] }
  if (/^(?:bold|[6-9]00)$/.test(fontWeight)) Object.assign(format, on('b'))
  if (fontStyle === 'italic') Object.assign(format, on('i'))
  if (textDecoration.includes('underline')) Object.assign(format, underlined)
  const [family = ''] = fontFamily.replace(/["']/g, '').split(',')
  if (family) Object.assign(format, font(escapeXml(family.trim())))
  const size = halfPoints(fontSize)
  if (size) format.sz = `<w:sz w:val="${size}"/>`
  const text = hexColor(color)
  if (text) format.color = `<w:color w:val="${text}"/>`
  const fill = element.localName === 'span' && hexColor(backgroundColor)
  if (fill) Object.assign(format, shaded(fill))
  return format
}

const pointsOf: Record<string, number> = { px: 0.75, pt: 1, em: 11, rem: 11 }

function halfPoints(size: string): number | undefined {
  const [, number, unit = ''] = /([\d.]+)(px|pt|r?em)/.exec(size) ?? []
  return number ? Math.round(Number(number) * (pointsOf[unit] ?? 1) * 2) : undefined
}

/** The runs of a text. Its line breaks count, as in the editor. */
function textRuns(text: string, format: RunFormat): string {
  const lines = text.replace(/[\u200B\uFEFF]/g, '').split('\n')
  const content = lines
    .map((line) => (line ? `<w:t xml:space="preserve">${escapeXml(line)}</w:t>` : ''))
    .join('<w:br/>')
  const properties = Object.values(format).join('')
  const ofArabic = ownDirection(text) === 'rtl' ? `<w:rtl/>${complexForms(properties)}` : ''
  return content && `<w:r><w:rPr>${properties}${ofArabic}</w:rPr>${content}</w:r>`
}

/** For Arabic, Word has bold, italic and the size once more. */
const complexForms = (properties: string) =>
  (properties.match(/<w:(?:b|i|sz)\b[^>]*>/g) ?? [])
    .map((property) => property.replace(/<w:\w+/, '$&Cs'))
    .join('')

interface LinePlace {
  format: RunFormat
  /** For pictures, in twentieths of a point. */
  width: number
}

/** The runs of a node that is part of a line. */
export function inlineRuns(node: Node, place: LinePlace, word: WordDocument): string {
  const { format } = place
  if (node.nodeType === Node.TEXT_NODE) return textRuns(node.textContent ?? '', format)
  if (node instanceof MathMLElement) return formulaXml(node)
  if (!(node instanceof HTMLElement) || node.style.display === 'none') return ''
  if (node instanceof HTMLImageElement) return word.pictureRun(node, place.width)
  if (node.localName === 'br') return '<w:r><w:br/></w:r>'
  const inner = formatInside(node, format)
  const runs = [...node.childNodes]
    .map((child) => inlineRuns(child, { ...place, format: inner }, word))
    .join('')
  // A telephone number or an address between Arabic words.
  if (node.localName === 'bdi' && node.dir === 'ltr') return runs && `<w:dir w:val="ltr">${runs}</w:dir>`
  const address = node.getAttribute('href')
  return address && runs ? word.link(address, runs) : runs
}
