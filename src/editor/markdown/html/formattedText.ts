import type { PhrasingContent, Root } from 'mdast'
import { gfmFromMarkdown } from 'mdast-util-gfm'
import type { EditorInline, EditorMarks, EditorText } from '../../document/document.ts'
import { serializeTree } from '../markdownTree.ts'
import { elementMarks, marksOfStyle, mergeTexts } from '../marks.ts'
import { serializeInline } from '../serialize/serializeInline.ts'
import { escapeForCell } from '../serialize/serializeTable.ts'

/** What a text inherits from the elements around it, which may also contain whole blocks. */
export interface Format {
  marks: EditorMarks
  href?: string | undefined
  keepsBreaks?: boolean
  /** How many quotes and list items are around it. */
  depth?: number
  /** Whether it stands in a heading or header cell, which are bold without a mark. */
  isTitle?: boolean
  /** Whether it stands in the cell of a table, which holds no headings, quotes and blocks of code. */
  isCell?: boolean
  /** Whether underlines, colours and other marks count that Markdown stores as elements. Pages use them for their own looks. */
  hasElementMarks?: boolean
  /** Whether it comes from a word processor, where people underline and highlight words themselves. */
  isDocument?: boolean
}

export interface FormattedText extends Format {
  text: string
  /** Whether the text is the source of a formula. */
  isFormula?: boolean
  /** Whether the text is the number of a footnote. */
  isFootnote?: boolean
  /** Whether the text is a tag, with its "#". */
  isTag?: boolean
}

const marksByName = new Map<string, keyof EditorMarks>([
  ['strong', 'bold'],
  ['b', 'bold'],
  ['em', 'italic'],
  ['i', 'italic'],
  ['del', 'strikethrough'],
  ['s', 'strikethrough'],
  ['strike', 'strikethrough'],
  ['code', 'code'],
  ['sup', 'superscript'],
  ['sub', 'subscript'],
])

/** The parts of a formula that stand above or below its line. */
const scripts = [
  ['sup', 'msup > :last-child, msubsup > :last-child'],
  ['sub', 'msub > :last-child, msubsup > :nth-child(2)'],
] as const

const elementMark = (name: string) => Object.entries(elementMarks).find(([element]) => element === name)?.[1]

/** Returns the format of the text in an element. */
export function formatInside(element: Element, outer: Format): Format {
  // Copied styles hold pictures of the background, and an expression that searches megabytes would block the page.
  const style: Partial<CSSStyleDeclaration> = element instanceof HTMLElement ? element.style : {}
  const { fontWeight = '', fontStyle = '', textDecoration, textDecorationLine, verticalAlign } = style
  const whiteSpace = style.whiteSpace || style.whiteSpaceCollapse
  const isTitle = outer.isTitle || /^(?:h[1-6]|th)$/.test(element.localName)
  // Formulas without a source are read as text, where 10³ would become 103.
  const script = scripts.find(([, parts]) => element.matches(parts))?.[0]
  const name = script ?? element.localName
  const mark = marksByName.get(name) ?? (outer.hasElementMarks && elementMark(element.localName))
  const looks = outer.hasElementMarks && marksOfStyle(element.getAttribute('style') ?? '')
  const marks = { ...outer.marks, ...(mark && { [mark]: true }), ...looks }
  // Online word processors use styles for all marks, and wrap all they copy in a `<b>` of normal weight.
  if (/^(?:normal|[1-5]\d\d)$/.test(fontWeight)) delete marks.bold
  else if (/^(?:bold|[6-9]\d\d)$/.test(fontWeight) && !isTitle) marks.bold = true
  if (fontStyle === 'normal') delete marks.italic
  else if (/^(?:italic|oblique)/.test(fontStyle)) marks.italic = true
  if (`${textDecoration} ${textDecorationLine}`.includes('line-through')) marks.strikethrough = true
  if (outer.isDocument && !outer.hasElementMarks && !outer.href && element.matches('span, font, u, mark')) {
    if (element.matches('u') || `${textDecoration} ${textDecorationLine}`.includes('underline'))
      marks.underline = true
    if (element.matches('mark') || isHighlight(style.backgroundColor)) marks.highlight = true
  }
  if (verticalAlign === 'super') marks.superscript = true
  if (verticalAlign === 'sub') marks.subscript = true
  return {
    marks,
    href: (element.localName === 'a' && element.getAttribute('href')) || outer.href,
    hasElementMarks: outer.hasElementMarks,
    isDocument: outer.isDocument,
    isTitle,
    isCell: outer.isCell,
    depth: (outer.depth ?? 0) + Number(/^(?:blockquote|li)$/.test(element.localName)),
    keepsBreaks: whiteSpace ? /^(?:pre|break-spaces)/.test(whiteSpace) : outer.keepsBreaks,
  }
}

/** Word processors also give plain text a background: that of the paper. */
const isHighlight = (color = '') =>
  !/^(?:|transparent|white|initial|inherit|rgba?\(255, 255, 255.*|rgba\(.*, 0\))$/.test(color)

/**
 * Returns the Markdown of a line. The serializer of notes is used for this, since escapes and delimiters depend on the
 * adjacent text.
 */
export function lineToMarkdown(pieces: FormattedText[]): string {
  const inline = toInline(collapseWhitespace(pieces).flatMap(linkUrls))
  if (inline.length === 0) return ''
  const line = serializeInline(inline, 'line')
  const children = pieces.some(({ isCell }) => isCell) ? line.flatMap(escapeForCell) : line
  return serializeTree([{ type: 'paragraph', children }])
}

/** Leaves one space between two texts, and none at the ends of the line. It is a link or code only if both are. */
function collapseWhitespace(pieces: FormattedText[]): FormattedText[] {
  const collapsed: FormattedText[] = []
  let space: FormattedText | undefined
  for (const piece of pieces.flatMap(splitWhitespace)) {
    const before = collapsed.at(-1)
    if (!piece.text.trim()) {
      space ??= piece
      continue
    }
    if (space && before) {
      const { code: _, ...withoutCode } = space.marks
      const marks = before.marks.code && piece.marks.code ? space.marks : withoutCode
      collapsed.push({ text: space.text, marks, href: before.href === piece.href ? space.href : undefined })
    }
    collapsed.push(piece)
    space = undefined
  }
  return collapsed
}

/** Splits a text into its leading whitespace, its words and its trailing whitespace. */
function splitWhitespace(piece: FormattedText): FormattedText[] {
  const [start = ''] = /^\s*/.exec(piece.text) ?? []
  const words = piece.text.trim()
  const end = piece.text.slice(start.length + words.length)
  return [start, words, end].filter((text) => text).map((text) => ({ ...piece, text }))
}

const autolinkTransforms = gfmFromMarkdown().flatMap(({ transforms }) => transforms ?? [])

/** The transforms expect a space before a URL, which Chinese texts don't have. */
const beforeUrl = /(?<=\P{ASCII})(?=https?:\/\/)/u

/** Turns URLs in a text into links, as in any note. Serialized as text, they would be escaped. */
function linkUrls(piece: FormattedText): FormattedText[] {
  if (piece.href || piece.marks.code || elementOf(piece)) return [piece]
  const children = piece.text.split(beforeUrl).map((value): PhrasingContent => ({ type: 'text', value }))
  const paragraph = { type: 'paragraph' as const, children }
  const tree: Root = { type: 'root', children: [paragraph] }
  for (const transform of autolinkTransforms) transform(tree)
  return paragraph.children.map((node) => ({
    ...piece,
    text: textOf(node),
    href: node.type === 'link' ? node.url : undefined,
  }))
}

const textOf = (node: PhrasingContent): string =>
  'children' in node ? node.children.map(textOf).join('') : node.type === 'text' ? node.value : ''

function toInline(pieces: FormattedText[]): EditorInline[] {
  const runs: { href?: string | undefined; element?: EditorInline; texts: EditorText[] }[] = []
  for (const piece of pieces) {
    const { text, marks, href } = piece
    const run = runs.at(-1)
    const element = elementOf(piece)
    if (element) runs.push({ element, texts: [] })
    else if (run && !run.element && run.href === href) run.texts.push({ ...marks, text })
    else runs.push({ href, texts: [{ ...marks, text }] })
  }
  return runs.flatMap(({ href, element, texts }): EditorInline[] => {
    if (element) return [element]
    return href ? [{ type: 'a', url: href, children: mergeTexts(texts) }] : mergeTexts(texts)
  })
}

function elementOf({ text, isFormula, isFootnote, isTag }: FormattedText): EditorInline | undefined {
  const children = [{ text: '' }]
  if (isTag) return { type: 'mention', value: text.slice(1), children }
  if (isFormula) return { type: 'inline_equation', texExpression: text, children }
  return isFootnote ? { type: 'footnoteReference', identifier: text, children } : undefined
}
