import type { PhrasingContent } from 'mdast'
import { noBreakSpace } from '../../../markdown/text/normalizeMarkdown.ts'
import { replaceOutsideCode } from '../../../markdown/text/outsideCode.ts'
import { gap } from '../write/joinNeighbours.ts'
import { writeTree } from '../write/writeTree.ts'
import { lookInside } from './lookInside.ts'
import { type Look, lineToMarkdown, type PageText } from './pageText.ts'
import { isSourceCode, languageOf, sourceText } from './sourceCode.ts'

const unreadable = 'script, style, template, noscript'
const skipped = /^(?:button|canvas|form|input|script|style|svg|template)$/
const sections =
  /^(?:article|aside|div|figure|figcaption|footer|header|main|nav|p|section|address|dl|dt|dd|details|summary)$/

/** Markdown that ends the line before it. A `block` can't be squeezed into the line of an item; a `list` goes below. */
interface Written {
  kind: 'loose' | 'block' | 'list'
  markdown: string
}

/** Texts are written only once their whole line is known. */
type Piece = PageText | Written

const plain: Look = { marks: {} }
const lineEnd: Written = { kind: 'loose', markdown: '\n' }
const blankLine: Written = { kind: 'loose', markdown: '\n\n' }
const block = (markdown: string): Piece[] => [blankLine, { kind: 'block', markdown }, blankLine]

const isElement = (node: Node): node is Element => node.nodeType === Node.ELEMENT_NODE
const isList = (node: Element) => /^[uo]l$/.test(node.localName)
const isWritten = (piece: Piece) => 'markdown' in piece
const indented = (text: string, width: number) => text.replace(/\n(?=.)/g, `\n${' '.repeat(width)}`)

function write(pieces: Piece[]): string {
  let markdown = ''
  let line: PageText[] = []
  for (const piece of pieces) {
    if (isWritten(piece)) {
      markdown += lineToMarkdown(line) + piece.markdown
      line = []
    } else line.push(piece)
  }
  return markdown + lineToMarkdown(line)
}

const contentOf = (node: Node, look: Look) =>
  Array.from(node.childNodes).flatMap((child) => read(child, look))

function readText(text: string, look: Look): Piece[] {
  if (!look.keepsBreaks) return [{ ...look, text: text.replace(/[ \t\r\n\f]+/g, ' ') }]
  return text.split('\n').flatMap((line, index) => [...(index > 0 ? [lineEnd] : []), { ...look, text: line }])
}

function readPicture(picture: Element, { href }: Look): Piece[] {
  const url = picture.getAttribute('src') ?? picture.getAttribute('data-src')
  if (url === null) return []
  const image: PhrasingContent = {
    type: 'image',
    url,
    alt: collapseSpaces(picture.getAttribute('alt') ?? ''),
  }
  const shown: PhrasingContent = href ? { type: 'link', url: href, children: [image] } : image
  return [
    blankLine,
    { kind: 'loose', markdown: writeTree([{ type: 'paragraph', children: [shown] }]) },
    blankLine,
  ]
}

function readCode(code: Element): Piece[] {
  const value = sourceText(code).replace(/\n+$/, '')
  return block(writeTree([{ type: 'code', lang: languageOf(code) || null, value }]))
}

function read(node: Node, outer: Look): Piece[] {
  if (node.nodeType === Node.TEXT_NODE) return readText(node.textContent ?? '', outer)
  if (!isElement(node)) return []
  const name = node.localName
  if (skipped.test(name) || node.getAttribute('aria-hidden') === 'true') return []
  if (isSourceCode(node)) return readCode(node)
  const look = lookInside(node, outer)
  if (sections.test(name)) return [blankLine, ...contentOf(node, look), blankLine]
  if (/^h[1-6]$/.test(name)) {
    // Number signs at the end of a heading would be taken for its closing ones.
    const title = collapseSpaces(write(contentOf(node, look))).replace(/(?<= )#+$/, '\\$&')
    return block(`${'#'.repeat(Number(name[1]))} ${title}`)
  }
  switch (name) {
    case 'br':
      return [lineEnd]
    case 'hr':
      return block('---')
    case 'ul':
    case 'ol':
      return [blankLine, { kind: 'list', markdown: listToMarkdown(node, look) }, blankLine]
    case 'table':
      return block(tableToMarkdown(node, look))
    case 'blockquote':
      return block(normalizeBlankLines(write(contentOf(node, look))).replace(/^/gm, '> '))
    case 'img':
      return readPicture(node, look)
    case 'a': {
      const content = contentOf(node, look)
      const isEmpty = content.every((piece) => !(isWritten(piece) ? piece.markdown : piece.text).trim())
      return isEmpty ? [...content, { ...outer, text: node.getAttribute('href') ?? '' }] : content
    }
    default:
      return contentOf(node, look)
  }
}

/** The Markdown of a piece of a page. */
export const nodeToMarkdown = (node: Node): string => write(read(node, plain))

/** Items stand as far in as the text of the one above them, or they would form a list of their own. */
export function listToMarkdown(list: Element, look = plain): string {
  const lines: string[] = []
  let count = 0
  let mark = ''
  for (const child of list.children) {
    if (child.localName === 'li') {
      mark = list.localName === 'ol' ? `${++count}. ` : '- '
      lines.push(mark + indented(itemToMarkdown(child, lookInside(child, look)), mark.length))
    } else if (isList(child)) {
      // Many programs put a nested list beside the item that it belongs to.
      lines.push(' '.repeat(mark.length) + indented(listToMarkdown(child, look), mark.length))
    }
  }
  return lines.filter((line) => line.trim()).join('\n')
}

function itemToMarkdown(item: Element, look: Look): string {
  const pieces = contentOf(item, look)
  const written = pieces.filter(isWritten)
  const own = write(pieces.filter((piece) => !isWritten(piece) || piece.kind !== 'list'))
  const text = written.some(({ kind }) => kind === 'block') ? normalizeBlankLines(own) : collapseSpaces(own)
  const lists = written.filter(({ kind, markdown }) => kind === 'list' && markdown)
  // A dash alone would underline the item above it, and make that a heading.
  return [text || gap, ...lists.map(({ markdown }) => markdown)].join('\n')
}

const cellToMarkdown = (cell: Element, look: Look) =>
  collapseSpaces(write(read(cell, look))).replace(/\\.|\|/g, (sign) => (sign === '|' ? '\\|' : sign))

export function tableToMarkdown(table: Element, look = plain): string {
  const rows = Array.from(table.querySelectorAll(':scope > tr, :scope > thead > tr, :scope > tbody > tr'))
    .map((row) => Array.from(row.children).filter((cell) => /^t[hd]$/.test(cell.localName)))
    .filter((cells) => cells.length > 0)
  const width = Math.max(0, ...rows.map((cells) => cells.length))
  const [head, ...body] = rows.map((cells) =>
    Array.from({ length: width }, (_, column) => {
      const cell = cells[column]
      return cell ? cellToMarkdown(cell, look) : ''
    }),
  )
  if (!head) return ''
  return [head, head.map(() => '---'), ...body].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
}

/** The Markdown of a copied page, or "" where there is nothing to read. */
export function htmlToMarkdown(html: string): string {
  if (!html.trim() || typeof DOMParser === 'undefined') return ''
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of body.querySelectorAll(unreadable)) element.remove()
  return normalizeBlankLines(nodeToMarkdown(body))
}

export const collapseSpaces = (text: string): string => text.replace(/\s+/g, ' ').trim()

/** Blanks at the start of a line stay: they say which item of a list it belongs to. Texts come without any. */
const endBlanks = /[ \t]+(?=\n)/g

/** Leaves one blank line at most between the blocks of a text. What stands in its code stays as it is. */
export function normalizeBlankLines(text: string): string {
  const plain = replaceOutsideCode(text, noBreakSpace, ' ')
  return replaceOutsideCode(replaceOutsideCode(plain, endBlanks, ''), /\n{3,}/g, '\n\n').trim()
}
