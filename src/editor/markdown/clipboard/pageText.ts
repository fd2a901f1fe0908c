import type { PhrasingContent, Root } from 'mdast'
import { gfmFromMarkdown } from 'mdast-util-gfm'
import type { EditorInline, EditorMarks, EditorText } from '../../document.ts'
import { mergeTexts } from '../read/mergeTexts.ts'
import { writeInline } from '../write/writeInline.ts'
import { writeTree } from '../write/writeTree.ts'

/** What the elements around a text say of it. They may stand far above it, around whole blocks. */
export interface Look {
  marks: EditorMarks
  href?: string | undefined
  keepsBreaks?: boolean
}

/** A piece of a line as a page shows it. */
export interface PageText extends Look {
  text: string
}

const findAddresses = gfmFromMarkdown().flatMap(({ transforms }) => transforms ?? [])

/** The search wants a blank before an address, which Chinese texts don't have. */
const beforeAddress = /(?<=\P{ASCII})(?=https?:\/\/)/u

const textOf = (node: PhrasingContent): string =>
  'children' in node ? node.children.map(textOf).join('') : node.type === 'text' ? node.value : ''

/** An address in a text is a link, as it is in any note. Written as text, it would be kept from being one. */
function withAddresses(piece: PageText): PageText[] {
  if (piece.href || piece.marks.code) return [piece]
  const children = piece.text.split(beforeAddress).map((value): PhrasingContent => ({ type: 'text', value }))
  const paragraph = { type: 'paragraph' as const, children }
  const tree: Root = { type: 'root', children: [paragraph] }
  for (const find of findAddresses) find(tree)
  return paragraph.children.map((node) => ({
    ...piece,
    text: textOf(node),
    href: node.type === 'link' ? node.url : undefined,
  }))
}

/** A piece in up to three: its words, and the blanks before and behind them. */
function withBlanksApart(piece: PageText): PageText[] {
  const [start = ''] = /^\s*/.exec(piece.text) ?? []
  const words = piece.text.trim()
  const end = piece.text.slice(start.length + words.length)
  return [start, words, end].filter((text) => text).map((text) => ({ ...piece, text }))
}

/** Leaves one blank between two pieces and none at the ends of the line. Only between two of them is it link or code. */
function settleBlanks(pieces: PageText[]): PageText[] {
  const settled: PageText[] = []
  let blank: PageText | undefined
  for (const piece of pieces.flatMap(withBlanksApart)) {
    const before = settled.at(-1)
    if (!piece.text.trim()) {
      blank ??= piece
      continue
    }
    if (blank && before) {
      const { code: _, ...withoutCode } = blank.marks
      const marks = before.marks.code && piece.marks.code ? blank.marks : withoutCode
      settled.push({ text: blank.text, marks, href: before.href === piece.href ? blank.href : undefined })
    }
    settled.push(piece)
    blank = undefined
  }
  return settled
}

function toInline(pieces: PageText[]): EditorInline[] {
  const runs: { href: string | undefined; texts: EditorText[] }[] = []
  for (const { text, marks, href } of pieces) {
    const run = runs.at(-1)
    if (run && run.href === href) run.texts.push({ ...marks, text })
    else runs.push({ href, texts: [{ ...marks, text }] })
  }
  return runs.flatMap(({ href, texts }): EditorInline[] =>
    href ? [{ type: 'a', url: href, children: mergeTexts(texts) }] : mergeTexts(texts),
  )
}

/**
 * The Markdown of a line of a page. The writer of notes knows which signs must be escaped, and where the sign of a
 * mark is none: that depends on the neighbours, which no single element knows.
 */
export function lineToMarkdown(pieces: PageText[]): string {
  const inline = toInline(settleBlanks(pieces).flatMap(withAddresses))
  return inline.length > 0 ? writeTree([{ type: 'paragraph', children: writeInline(inline, 'line') }]) : ''
}
