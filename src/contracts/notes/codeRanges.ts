import { boxTags } from './blockTags.ts'

/** Offsets in a text, the end being exclusive. */
export interface TextRange {
  from: number
  to: number
}

/** Returns the ranges of all code and math in a note, in order. */
export function codeRanges(markdown: string): TextRange[] {
  const ranges: TextRange[] = []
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
  for (const original of markdown.split('\n')) {
    const to = from + original.length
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
      isInParagraph = !isCode && text !== '' && !isHeading.test(text)
      // A footnote may begin with code, whose other lines are indented by four columns.
      const [footnote = ''] = opensFootnote.exec(text) ?? []
      const at = start.length + (footnote ? 4 : 0)
      if (footnote) margins.push({ column: at, isItem: true })
      const [mark] = extraIndent < 4 ? (opensFence.exec(text.slice(footnote.length)) ?? []) : []
      if (isCode) ranges.push({ from, to })
      else if (mark) {
        const margin = margins.findLast(({ isItem }) => isItem)?.column ?? 0
        fence = { mark, at, margin, quotes: countQuotes(start) }
        block = { from, to }
        ranges.push(block)
      } else {
        if (/[`$]/.test(text)) ranges.push(...inlineRanges(original, from))
        if (opensElement.test(text)) margins.push({ column: start.length + 2, isItem: false })
      }
    } else isInParagraph = false
    from = to + 1
  }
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

function inlineRanges(line: string, start: number): TextRange[] {
  const spans: TextRange[] = []
  const runs = [...line.matchAll(/`+|\$+/g)]
  // Equal runs as stacks with the next one on top: searching from each run would be quadratic.
  const ahead = Map.groupBy(runs.toReversed(), ([run]) => run)
  let end = 0
  for (const { 0: run, index } of runs) {
    if (index < end) continue
    const escaped = /\\*$/.exec(line.slice(Math.max(end, index - 64), index))?.[0] ?? ''
    const from = index + (escaped.length % 2)
    const rest = ahead.get(run.slice(from - index)) ?? []
    while ((rest.at(-1)?.index ?? Infinity) <= index) rest.pop()
    const last = rest.at(-1)
    if (!last) continue
    end = last.index + last[0].length
    spans.push({ from: start + from, to: start + end })
  }
  return spans
}
