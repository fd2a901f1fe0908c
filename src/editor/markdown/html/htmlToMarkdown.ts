import type { PhrasingContent } from 'mdast'
import { replaceOutsideCode } from '../../../contracts/notes/outsideCode.ts'
import { languageOf } from '../../../markdown/code/languageOf.ts'
import { originalAddress } from '../../../markdown/copiedPictures.ts'
import { noBreakSpace } from '../../../markdown/text/normalizeMarkdown.ts'
import { gap, serializeTree } from '../markdownTree.ts'
import { buildWordLists } from './buildWordLists.ts'
import { codeIn, isEmojiPicture, isSourceCode, sourceText } from './copiedHtml.ts'
import { findFootnotes } from './findFootnotes.ts'
import { type Format, type FormattedText, formatInside, lineToMarkdown } from './formattedText.ts'
import { readWordStyles } from './readWordStyles.ts'

const unreadable = 'script, style, template, noscript, [style*="display:none" i], [style*="display: none" i]'

/** Returns the Markdown of a copied page, or "" if it has no text. */
export function htmlToMarkdown(html: string, format = plain): string {
  if (!html.trim() || typeof DOMParser === 'undefined') return ''
  const page = new DOMParser().parseFromString(html, 'text/html')
  for (const element of page.body.querySelectorAll(unreadable)) element.remove()
  if (format.isDocument) findFootnotes(page)
  buildWordLists(page)
  readWordStyles(page)
  return normalizeBlankLines(nodeToMarkdown(page.body, format))
}

const plain: Format = { marks: {} }

export const nodeToMarkdown = (node: Node, format = plain): string => joinPieces(convert(node, format))

/** Markdown that ends the line before it. In a list item, a `block` keeps its lines, and a `list` follows the text. */
interface Markdown {
  kind: 'loose' | 'block' | 'list'
  markdown: string
}

/** Texts are only converted when their whole line is known. */
type Piece = FormattedText | Markdown

const isMarkdown = (piece: Piece) => 'markdown' in piece

function joinPieces(pieces: Piece[]): string {
  let markdown = ''
  let line: FormattedText[] = []
  for (const piece of pieces) {
    if (isMarkdown(piece)) {
      markdown += lineToMarkdown(line) + piece.markdown
      line = []
    } else line.push(piece)
  }
  return markdown + lineToMarkdown(line)
}

const lineEnd: Markdown = { kind: 'loose', markdown: '\n' }
const blankLine: Markdown = { kind: 'loose', markdown: '\n\n' }
const block = (markdown: string): Piece[] => [blankLine, { kind: 'block', markdown }, blankLine]

/** Each level is converted again for all those around it, and nobody reads deeper ones. */
const deepest = 40

const isElement = (node: Node): node is Element => node.nodeType === Node.ELEMENT_NODE
/** Questions and sections that unfold are buttons in their headings. */
const skipped = 'button:not(:is(h1, h2, h3, h4, h5, h6, dt, summary) *), canvas, input, select, svg'
const sections =
  /^(?:article|aside|div|figure|figcaption|footer|form|header|main|nav|p|section|address|dl|dt|dd|details|summary|t[dh])$/
/** What the cell of a table can only show as text. */
const unknownToCells = /^(?:h[1-6]|blockquote|table)$/

function convert(node: Node, outer: Format): Piece[] {
  if (node.nodeType === Node.TEXT_NODE) return convertText(node.textContent ?? '', outer)
  if (!isElement(node)) return []
  const name = node.localName
  if (node.matches(skipped) || node.getAttribute('aria-hidden') === 'true') return []
  const format = formatInside(node, outer)
  const footnote = outer.isDocument && node.getAttribute('data-footnote')
  if (footnote) return convertFootnote(node, footnote, format)
  if (format.hasElementMarks && node.hasAttribute('data-tag'))
    return [{ ...format, text: node.textContent, isTag: true }]
  const formula = formulaOf(node)
  if (formula) return convertFormula(node, formula, format)
  if (isSourceCode(node)) return convertCode(node, format)
  if (Number(format.depth) > deepest) return convertChildren(node, format)
  if (sections.test(name) || (format.isCell && unknownToCells.test(name)) || isLayout(node))
    return [blankLine, ...convertChildren(node, format), blankLine]
  if (/^h[1-6]$/.test(name)) {
    // A "#" at the end of a heading would be parsed as its closing sequence.
    const title = collapseSpaces(joinPieces(convertChildren(node, format))).replace(/(?<= )#+$/, '\\$&')
    // An empty line in the style of a title.
    if (!title.trim()) return [blankLine]
    return block(`${'#'.repeat(Number(name[1]))} ${title}`)
  }
  switch (name) {
    case 'br':
      return [lineEnd]
    case 'hr':
      return block('---')
    case 'ul':
    case 'ol':
      return [blankLine, { kind: 'list', markdown: listToMarkdown(node, format) }, blankLine]
    case 'table': {
      const caption = node.querySelector(':scope > caption')
      const title = caption ? [blankLine, ...convertChildren(caption, formatInside(caption, format))] : []
      return [...title, ...block(tableToMarkdown(node, format))]
    }
    case 'blockquote':
      return block(normalizeBlankLines(joinPieces(convertChildren(node, format))).replace(/^/gm, '> '))
    case 'img':
      return isEmojiPicture(node)
        ? [{ ...format, text: node.getAttribute('alt') ?? '' }]
        : convertImage(node, format)
    case 'mfrac':
      return convertFraction(node, format)
    case 'msqrt':
      return [{ ...format, text: '√' }, ...asTerm(node, convertChildren(node, format), format)]
    case 'a': {
      const content = convertChildren(node, format)
      const isEmpty = content.every((piece) => !(isMarkdown(piece) ? piece.markdown : piece.text).trim())
      return isEmpty ? [...content, { ...outer, text: node.getAttribute('href') ?? '' }] : content
    }
    default:
      return convertChildren(node, format)
  }
}

const convertChildren = (node: Node, format: Format) =>
  Array.from(node.childNodes).flatMap((child) => convert(child, format))

function convertFootnote(node: Element, number: string, format: Format): Piece[] {
  if (node.localName === 'a') return [{ marks: {}, text: number, isFootnote: true }]
  const note = normalizeBlankLines(joinPieces(convertChildren(node, format)))
  return block(`[^${number}]: ${note.replace(/\n(?=.)/g, '\n    ')}`)
}

function convertText(text: string, format: Format): Piece[] {
  if (!format.keepsBreaks) return [{ ...format, text: text.replace(/[ \t\r\n\f]+/g, ' ') }]
  return text
    .split('\n')
    .flatMap((line, index) => [...(index > 0 ? [lineEnd] : []), { ...format, text: line }])
}

function convertImage(element: Element, { href }: Format): Piece[] {
  const original = element.getAttribute(originalAddress)
  const isHere = original?.startsWith(`${window.location.origin}/`)
  const url = isHere ? original : (element.getAttribute('src') ?? element.getAttribute('data-src'))
  // Files on the disk where the text was copied can't be shown.
  if (url === null || /^file:/i.test(url) || element.getAttribute('aria-roledescription') === 'checkbox')
    return []
  if (isPixel(element)) return []
  const ownOrigin = `${window.location.origin}/`
  const image: PhrasingContent = {
    type: 'image',
    url: url.startsWith(ownOrigin) ? url.slice(ownOrigin.length - 1) : url,
    alt: collapseSpaces(element.getAttribute('alt') ?? ''),
  }
  // A picture that only leads to itself opens in the preview instead.
  const content: PhrasingContent =
    href && href !== url ? { type: 'link', url: href, children: [image] } : image
  return [
    blankLine,
    { kind: 'loose', markdown: serializeTree([{ type: 'paragraph', children: [content] }]) },
    blankLine,
  ]
}

/** Newsletters load a picture of a single pixel to tell their sender when they are read. */
function isPixel(image: Element): boolean {
  const { width, height } = image instanceof HTMLElement ? image.style : {}
  return [width || image.getAttribute('width'), height || image.getAttribute('height')].every((size) =>
    /^[01](?:px)?$/.test(size ?? ''),
  )
}

/** Pages draw a formula of many small boxes. Its source stands beside them or, in notes, is their name. */
const formulaOf = (element: Element): string | null | undefined =>
  element.matches('.formula[role="img"]')
    ? element.getAttribute('aria-label')
    : element.matches('.katex-display, .katex, math')
      ? element.querySelector('annotation[encoding="application/x-tex"]')?.textContent.trim()
      : undefined

function convertFormula(element: Element, source: string, format: Format): Piece[] {
  const isBlock = element.matches('.katex-display, :has(.katex-display), [display="block"], [data-block]')
  if (isBlock && !format.isCell) return block(serializeTree([{ type: 'math', value: source }]))
  return [{ ...format, text: source, isFormula: true }]
}

/** In a formula without a source, ½ would become 12. */
function convertFraction({ children }: Element, format: Format): Piece[] {
  const [above = [], below = []] = Array.from(children, (part) => asTerm(part, convert(part, format), format))
  return [...above, { ...format, text: '/' }, ...below]
}

/** Puts a part of a formula into brackets if it has several parts itself. */
function asTerm({ children }: Element, pieces: Piece[], format: Format): Piece[] {
  const [only, another] = children
  if (only?.localName === 'mrow' && !another) return asTerm(only, pieces, format)
  return another ? [{ ...format, text: '(' }, ...pieces, { ...format, text: ')' }] : pieces
}

function convertCode(element: Element, format: Format): Piece[] {
  if (format.isCell)
    return [blankLine, { ...format, marks: { code: true }, text: sourceText(codeIn(element)) }, blankLine]
  const { className = '' } = element.querySelector('code') ?? {}
  const lang = languageOf(className) ?? null
  const value = sourceText(codeIn(element)).replace(/\n+$/, '')
  return block(serializeTree([{ type: 'code', lang, value }]))
}

const indented = (text: string, width: number) => text.replace(/\n(?=.)/g, `\n${' '.repeat(width)}`)

/** The items of a list, also of those in boxes, and what stands beside them. */
const partsOf = (list: Element): Node[] =>
  Array.from(list.childNodes).flatMap((child) =>
    isElement(child) && child.matches(':not(li, ul, ol):has(> li)') ? partsOf(child) : child,
  )

function listToMarkdown(list: Element, format = plain): string {
  const lines: string[] = []
  let number = list instanceof HTMLOListElement ? Math.max(list.start, 0) : 1
  const sign = numberSign(list)
  let marker = ''
  for (const child of partsOf(list)) {
    if (isElement(child) && child.localName === 'li') {
      marker = list.localName === 'ol' ? `${number++}${sign} ` : '- '
      lines.push(marker + indented(itemToMarkdown(child, formatInside(child, format)), marker.length))
    } else {
      // Many programs place a nested list next to its item. Without the indent of the item's text, it would be a
      // list of its own.
      const text = normalizeBlankLines(nodeToMarkdown(child, format))
      lines.push(' '.repeat(marker.length) + indented(text, marker.length))
    }
  }
  return lines.filter((line) => line.trim()).join('\n')
}

/** Online word processors draw the boxes of tasks as pictures. */
function taskSign(item: Element): string {
  const box = item.querySelector<HTMLInputElement>('input[type="checkbox"]')
  const isBox = item.getAttribute('role') === 'checkbox'
  if (!isBox && box?.closest('li') !== item) return ''
  return (isBox ? item.getAttribute('aria-checked') === 'true' : box?.checked) ? '[x] ' : '[ ] '
}

/** Two lists with the same sign behind their numbers would become one. */
const numberSign = ({ previousElementSibling: before }: Element): string =>
  before?.localName === 'ol' && numberSign(before) === '.' ? ')' : '.'

function itemToMarkdown(item: Element, format: Format): string {
  const pieces = convertChildren(item, format)
  const converted = pieces.filter(isMarkdown)
  const own = joinPieces(pieces.filter((piece) => !isMarkdown(piece) || piece.kind !== 'list'))
  const text = converted.some(({ kind }) => kind === 'block') ? normalizeBlankLines(own) : collapseSpaces(own)
  const lists = converted.filter(({ kind, markdown }) => kind === 'list' && markdown)
  // A "-" alone would turn the item above it into a heading.
  return [taskSign(item) + (text || gap), ...lists.map(({ markdown }) => markdown)].join('\n')
}

const widthOf = (rows: readonly unknown[][]) => rows.reduce((width, { length }) => Math.max(width, length), 0)

/** Merged cells that reach further, or cover more, would block the page. They count as one each. */
const widest = 1000
const maxCovered = 10_000

/** Mails place their parts with tables, which hold others, or stand in such a one and have a single column or only headers. */
function isLayout(element: Element): boolean {
  if (!(element instanceof HTMLTableElement)) return false
  if (element.matches('[role="presentation"], [role="none"]')) return true
  const rows = Array.from(element.rows, ({ cells }) => [...cells])
  const isHeader = ({ localName }: Element) => localName === 'th'
  const hasOnlyHeaders = rows.flat().every(isHeader)
  if (!hasOnlyHeaders && rows.flat().some(isHeader)) return false
  return (
    element.querySelector('table') !== null ||
    (element.matches('table table') && (hasOnlyHeaders || rows.every(({ length }) => length <= 1)))
  )
}

function tableToMarkdown(table: Element, format = plain): string {
  const placed = cellsByColumn(table)
  const given = placed.map((cells) => cells.filter((cell) => cell !== undefined))
  const isHuge = placed.length * (widthOf(placed) - widthOf(given)) > maxCovered
  const rows = isHuge ? given : placed
  const width = widthOf(rows)
  const [head, ...body] = rows.map((cells, row) =>
    Array.from({ length: width }, (_, column) => {
      const cell = cells[column]
      return cell ? cellToMarkdown(cell, { ...format, isTitle: row === 0, isCell: true }) : ''
    }),
  )
  if (!head) return ''
  return [head, head.map(() => '---'), ...body].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
}

/** The cells of each row at the index of their column. Where merged cells reach, there are none, nor rows of only such. */
function cellsByColumn(table: Element): (Element | undefined)[][] {
  const rows = table instanceof HTMLTableElement ? table.rows : []
  let section: Element | null = null
  /** By column, the next row that no merged cell covers. */
  let free: number[] = []
  return Array.from(rows, ({ cells, parentElement }, row) => {
    if (parentElement !== section) free = []
    section = parentElement
    const places: (Element | undefined)[] = []
    let column = 0
    for (const cell of cells) {
      while ((free[column] ?? 0) > row) column++
      places[column] = cell
      // A cell with 0 rows reaches to the end of its section.
      const next = row + (cell.rowSpan || rows.length)
      const end = Math.max(column + 1, Math.min(column + cell.colSpan, widest))
      for (; column < end; column++) if (column < widest) free[column] = Math.max(free[column] ?? 0, next)
    }
    return places
  }).filter((cells) => cells.length > 0)
}

const cellToMarkdown = (cell: Element, format: Format) =>
  joinPieces(convert(cell, format))
    .split('\n')
    .map(collapseSpaces)
    .filter(Boolean)
    .join('<br/>')
    .replace(/\\.|\|/g, (char) => (char === '|' ? '\\|' : char))

export const collapseSpaces = (text: string): string => text.replace(/\s+/g, ' ').trim()

/** Only trailing spaces are removed: leading ones are the indent of nested items. */
const trailingSpaces = /[ \t]+(?=\n)/g

/** Leaves at most one blank line between blocks, except in code. */
export function normalizeBlankLines(text: string): string {
  const normalized = replaceOutsideCode(text, noBreakSpace, ' ')
  return replaceOutsideCode(replaceOutsideCode(normalized, trailingSpaces, ''), /\n{3,}/g, '\n\n').trim()
}
