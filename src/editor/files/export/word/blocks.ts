import { hexColor } from './hexColor.ts'
import { formatInside, inlineRuns, type RunFormat } from './runs.ts'
import { tableXml } from './tables.ts'
import { twips } from './twips.ts'
import type { WordDocument } from './WordDocument.ts'

/** What a paragraph owes to the elements around it. Lengths are in twentieths of a point. */
export interface Place {
  width: number
  indent: number
  format: RunFormat
  isRightToLeft?: boolean
  style?: string
  /** The number or bullet of a list item, for its first paragraph. */
  numbering?: string
  /** The borders and the background of the box around it. */
  box?: string
  align?: string
  spacing?: string
  /** The mark of a task or a footnote, which stands in the first line of its text. */
  lead?: string
}

const blockTags = /^(?:p|div|h[1-6]|ul|ol|li|table|blockquote|hr|figure|figcaption|pre)$/
const lines = /^(?:p|h[1-6])$/

const isBlock = (node: Node): node is HTMLElement =>
  node instanceof HTMLElement && blockTags.test(node.localName) && node.style.display !== 'none'

/** The box of a task or the number of a footnote, which stands in the first line of what follows. */
const isMark = (node: Node) => node instanceof HTMLSpanElement && node.contentEditable === 'false'

/** The paragraphs and tables of an element. */
export function blocksXml(element: HTMLElement, place: Place, word: WordDocument): string {
  let xml = ''
  let line = ''
  let { lead = '', numbering } = place
  const inner = { ...place, lead: undefined, numbering: undefined }
  const endLine = () => {
    if (!line) return
    xml += paragraph(line, { ...inner, lead, numbering })
    line = ''
    lead = ''
    numbering = undefined
  }
  for (const child of element.childNodes) {
    if (isMark(child)) {
      lead += inlineRuns(child, place, word)
      continue
    }
    if (!isBlock(child)) {
      line += inlineRuns(child, place, word)
      continue
    }
    endLine()
    xml += blockXml(child, { ...inner, lead, numbering }, word)
    lead = ''
    numbering = undefined
  }
  endLine()
  return xml
}

function blockXml(element: HTMLElement, outer: Place, word: WordDocument): string {
  const place = placeInside(element, outer, word)
  const name = element.localName
  if (name === 'table') {
    const contentOf = (cell: HTMLElement, width: number) => {
      const { format, align, isRightToLeft } = placeInside(cell, { ...place, align: undefined }, word)
      return blocksXml(cell, { format, align, isRightToLeft, width, indent: 0 }, word)
    }
    return tableXml(element, { ...place, contentOf })
  }
  if (name === 'hr') return paragraph('', { ...place, box: rule })
  if (!lines.test(name) || [...element.childNodes].some(isBlock)) return blocksXml(element, place, word)
  const anchor = element.querySelector('a[id]:empty')
  const runs = [...element.childNodes].map((child) => inlineRuns(child, place, word)).join('')
  return paragraph(anchor ? word.bookmark(anchor.id) + runs : runs, place)
}

const tight = '<w:spacing w:after="0"/>'
const rule = '<w:pBdr><w:bottom w:val="single" w:sz="6" w:space="1" w:color="BBBBBB"/></w:pBdr>'
const quoteIndent = 240

function placeInside(element: HTMLElement, outer: Place, word: WordDocument): Place {
  const { style, localName } = element
  const place: Place = { ...outer, format: formatInside(element, outer.format) }
  if (element.dir) place.isRightToLeft = element.dir === 'rtl'
  const align = style.textAlign || element.dataset.align
  if (align) place.align = alignments[(place.isRightToLeft && opposite[align]) || align]
  else if (element.classList.contains('static-media')) place.align = 'center'
  if (/^h[1-6]$/.test(localName)) place.style = `Heading${localName[1]}`
  if (element.matches('.slate-code_line')) Object.assign(place, { style: 'Code', isRightToLeft: false })
  if (element.matches('.slate-toc > p')) place.style = 'TOC1'
  if (localName === 'figcaption') Object.assign(place, { style: 'Caption', align: 'center' })
  if (style.margin.startsWith('0')) place.spacing = tight
  if (localName === 'blockquote') Object.assign(place, { style: 'Quote', indent: outer.indent + quoteIndent })
  if (localName === 'ol' || style.display === 'list-item') {
    const level = Math.max(0, Math.round(Number.parseFloat(style.marginInlineStart) / 24) - 1 || 0)
    place.indent = outer.indent + (level + 1) * 360
    place.numbering = isTask(style)
      ? undefined
      : word.numbering(style.listStyleType, level, Number(element.getAttribute('start') ?? 1))
  } else if (localName !== 'table') {
    // Tables that were moved have their distance as padding.
    place.indent += twips(style.marginInlineStart || style.marginLeft) + twips(style.paddingInlineStart)
  }
  const fill = localName === 'div' && hexColor(style.backgroundColor)
  if (fill) place.box = boxOf(fill, hexColor(style.borderTopColor) ?? fill)
  return place
}

/** It has a box instead of a number. */
const isTask = ({ listStyleType }: CSSStyleDeclaration) => listStyleType === 'none'

const alignments: Record<string, string> = {
  left: 'left',
  start: 'left',
  center: 'center',
  right: 'right',
  end: 'right',
  justify: 'both',
}

/** In Word, "left" means where lines begin. */
const opposite: Record<string, string> = { left: 'right', right: 'left' }

function boxOf(fill: string, border: string): string {
  const sides = ['top', 'left', 'bottom', 'right'].map(
    (side) => `<w:${side} w:val="single" w:sz="4" w:space="6" w:color="${border}"/>`,
  )
  return `<w:pBdr>${sides.join('')}</w:pBdr><w:shd w:val="clear" w:color="auto" w:fill="${fill}"/>`
}

/** The properties stand in the order that the format prescribes. */
function paragraph(runs: string, place: Place): string {
  const { style, numbering, box, isRightToLeft, spacing, align, lead } = place
  const hanging = numbering || lead ? ' w:hanging="360"' : ''
  const indent = hanging ? Math.max(place.indent, 360) : place.indent
  const properties = [
    style && `<w:pStyle w:val="${style}"/>`,
    numbering,
    box,
    isRightToLeft && '<w:bidi/>',
    spacing,
    (indent > 0 || hanging) && `<w:ind w:left="${indent}"${hanging}/>`,
    align && `<w:jc w:val="${align}"/>`,
  ]
  const mark = lead ? `${lead}<w:r><w:tab/></w:r>` : ''
  return `<w:p><w:pPr>${properties.filter(Boolean).join('')}</w:pPr>${mark}${runs}</w:p>`
}
