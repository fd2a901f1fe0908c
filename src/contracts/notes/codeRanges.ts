import { boxTags } from './blockTags.ts'
import { readInline, type SourceRanges, type SourceText, type TextRange } from './readInline.ts'

/** Returns the ranges of all code and math in a note, in order. */
export const codeRanges = (markdown: string): TextRange[] => sourceRanges(markdown).code

/** Finds what a page shows as it is written, and what it doesn't show. Each is in order. */
export function sourceRanges(markdown: string): SourceRanges {
  const ranges: SourceRanges = { code: [], comments: [] }
  const texts: SourceText[] = []
  const lastComment = markdown.lastIndexOf('-->')
  let done = 0
  /**
   * The columns at which the contents of open list items and elements begin. Less indent ends a code block in an item,
   * but not in an element.
   */
  const margins: { column: number; isItem: boolean }[] = []
  let fence: Fence | undefined
  let block: TextRange = { from: 0, to: 0 }
  let from = 0
  /** A paragraph continues however far its next line is indented. */
  let isInParagraph = false
  /** Of the last line with text. */
  let quotes = 0
  for (const original of markdown.split('\n')) {
    const to = from + original.length
    if (from < done) {
      from = to + 1
      continue
    }
    const line = expandTabs(original)
    if (fence && leaves(line, fence)) fence = undefined
    if (fence) {
      block.to = to
      isInParagraph = false
      if (closes(line, fence)) fence = undefined
    } else if (line.trim()) {
      const start = lineStart.exec(line)?.[0] ?? ''
      const indent = line.length - line.trimStart().length
      while ((margins.at(-1)?.column ?? 0) > indent) margins.pop()
      const text = line.slice(start.length)
      // Four extra spaces make a line indented code.
      const extraIndent =
        start.length > indent
          ? start.length - start.trimEnd().length - 1
          : indent - (margins.at(-1)?.column ?? 0)
      const isCode: boolean = extraIndent >= 4 && text !== '' && (!isInParagraph || hasItemMark.test(start))
      if (start.length > indent && !start.includes('>')) {
        margins.push({ column: isCode ? start.trimEnd().length + 1 : start.length, isItem: true })
      }
      const opensQuote = countQuotes(start) > quotes
      quotes = countQuotes(start)
      const continues: boolean =
        isInParagraph && !opensQuote && !hasItemMark.test(start) && !isHeading.test(text)
      isInParagraph = !isCode && text !== '' && !isHeading.test(text)
      // A footnote may begin with code, whose other lines are indented by four columns.
      const [footnote = ''] = opensFootnote.exec(text) ?? []
      const at = start.length + (footnote ? 4 : 0)
      if (footnote) margins.push({ column: at, isItem: true })
      const [mark] = extraIndent < 4 ? (opensFence.exec(text.slice(footnote.length)) ?? []) : []
      if (isCode) ranges.code.push({ from, to })
      else if (mark) {
        const margin = margins.findLast(({ isItem }) => isItem)?.column ?? 0
        fence = { mark, at, margin, quotes: countQuotes(start) }
        block = { from, to }
        ranges.code.push(block)
      } else if (text.startsWith('<!--') && from < lastComment) {
        // It may contain empty lines and half a block of code.
        const end = markdown.indexOf('\n', markdown.indexOf('-->', from))
        done = end < 0 ? markdown.length : end
        texts.push({ from, to: done, isHtml: true })
        isInParagraph = false
      } else {
        const last = texts.at(-1)
        if (last && continues) last.to = to
        else texts.push({ from, to, isHtml: false })
        if (opensElement.test(text)) margins.push({ column: start.length + 2, isItem: false })
      }
    } else isInParagraph = false
    from = to + 1
  }
  readInline(markdown, texts, ranges)
  ranges.code.sort((one, other) => one.from - other.from)
  return ranges
}

interface Fence {
  /** The characters that opened the block. */
  mark: string
  /** The column of the mark. */
  at: number
  /** The content column of the list item that contains the block. */
  margin: number
  quotes: number
}

const lineStart = /^(?:[ \t]*(?:>|(?:[-+*]|\d{1,9}[.)])(?=[ \t])))*[ \t]*/
const opensFence = /^(?:`{3,}(?=[^`]*$)|~{3,}|\${2,}(?=[^$]*$))/
const closesFence = /^[ \t]*(?:>[ \t]*)*(`{3,}|~{3,}|\${2,})[ \t\r]*$/
/** Contents of columns and callouts may be indented by two spaces. */
const opensElement = new RegExp(`^<(?:${boxTags.join('|')})\\b`)

const opensFootnote = /^\[\^[^\]\s]+\]:[ \t]*/
const isHeading = /^#{1,6}[ \t]/
const hasItemMark = /[-+*.)]/

/** Expands tabs in the indent to tab stops of four columns. */
function expandTabs(line: string): string {
  const start = lineStart.exec(line)?.[0] ?? ''
  if (!start.includes('\t')) return line
  let indent = ''
  for (const char of start) indent += char === '\t' ? ' '.repeat(4 - (indent.length % 4)) : char
  return indent + line.slice(start.length)
}

const countQuotes = (start: string) => start.split('>').length - 1

/** Whether this line is outside the quote or list item that contains the block. */
function leaves(line: string, { quotes, margin }: Fence): boolean {
  const start = /^[ \t>]*/.exec(line)?.[0] ?? ''
  return quotes > 0 ? countQuotes(start) < quotes : start.length < margin && line.trim() !== ''
}

function closes(line: string, { mark, at }: Fence): boolean {
  const end = closesFence.exec(line)?.[1] ?? ''
  // With more indent, it is a line of the code.
  return end[0] === mark[0] && end.length >= mark.length && line.indexOf(end) < at + 4
}
