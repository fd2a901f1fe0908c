/** A piece of Markdown: of code or math from its first sign to behind its last. */
export interface Stretch {
  from: number
  to: number
}

interface Fence {
  /** The signs that began the block. */
  mark: string
  /** The column of the first sign. */
  at: number
  /** The column at which the lines of the list item begin that holds the block. */
  margin: number
  quotes: number
}

const lineStart = /^(?:[ \t]*(?:>|(?:[-+*]|\d{1,9}[.)])(?=[ \t])))*[ \t]*/
const opensFence = /^(?:`{3,}(?=[^`]*$)|~{3,}|\${2,}(?=[^$]*$))/
const closesFence = /^[ \t]*(?:>[ \t]*)*(`{3,}|~{3,}|\${2,})[ \t\r]*$/
/** The editor writes what stands in a column or a callout two blanks further in. */
const opensElement = /^<(?:callout|column_group|column)\b/

const opensFootnote = /^\[\^[^\]\s]+\]:/
const isHeading = /^#{1,6}[ \t]/
const hasItemMark = /[-+*.)]/

/** A tab before the text reaches to the next fourth column. */
function withoutTabs(line: string): string {
  const start = lineStart.exec(line)?.[0] ?? ''
  if (!start.includes('\t')) return line
  let blanks = ''
  for (const sign of start) blanks += sign === '\t' ? ' '.repeat(4 - (blanks.length % 4)) : sign
  return blanks + line.slice(start.length)
}

const quotesOf = (start: string) => start.split('>').length - 1

/** Whether the block ends before this line because the quote or the list item is over that it stands in. */
function leaves(line: string, { quotes, margin }: Fence): boolean {
  const start = /^[ \t>]*/.exec(line)?.[0] ?? ''
  return quotes > 0 ? quotesOf(start) < quotes : start.length < margin && line.trim() !== ''
}

function closes(line: string, { mark, at }: Fence): boolean {
  const end = closesFence.exec(line)?.[1] ?? ''
  // Further in, it is a line of the sample.
  return end[0] === mark[0] && end.length >= mark.length && line.indexOf(end) < at + 4
}

function spansOf(line: string, start: number): Stretch[] {
  const spans: Stretch[] = []
  const runs = [...line.matchAll(/`+|\$+/g)]
  // Equal runs, the next one last: looking ahead from each run takes minutes on a line of nothing else.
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

/** The code and the math of a note, in order. */
export function codeStretches(markdown: string): Stretch[] {
  const stretches: Stretch[] = []
  /** Where the text of the open list items and elements begins. An element does not end with its margin. */
  const margins: { column: number; isItem: boolean }[] = []
  let fence: Fence | undefined
  let block: Stretch = { from: 0, to: 0 }
  let from = 0
  /** A paragraph goes on, however far in its next line begins. */
  let isInText = false
  for (const written of markdown.split('\n')) {
    const to = from + written.length
    const line = withoutTabs(written)
    if (fence && leaves(line, fence)) fence = undefined
    if (fence) {
      block.to = to
      isInText = false
      if (closes(line, fence)) fence = undefined
    } else if (line.trim()) {
      const start = lineStart.exec(line)?.[0] ?? ''
      const indent = line.length - line.trimStart().length
      while ((margins.at(-1)?.column ?? 0) > indent) margins.pop()
      const text = line.slice(start.length)
      // Four blanks more than it needs make a line of code by themselves.
      const blanks =
        start.length > indent
          ? start.length - start.trimEnd().length - 1
          : indent - (margins.at(-1)?.column ?? 0)
      const isCode: boolean = blanks >= 4 && text !== '' && (!isInText || hasItemMark.test(start))
      if (start.length > indent && !start.includes('>')) {
        margins.push({ column: isCode ? start.trimEnd().length + 1 : start.length, isItem: true })
      }
      isInText = !isCode && text !== '' && !isHeading.test(text)
      const [mark] = blanks < 4 ? (opensFence.exec(text) ?? []) : []
      if (isCode) stretches.push({ from, to })
      else if (mark) {
        const margin = margins.findLast(({ isItem }) => isItem)?.column ?? 0
        fence = { mark, at: start.length, margin, quotes: quotesOf(start) }
        block = { from, to }
        stretches.push(block)
      } else {
        if (/[`$]/.test(text)) stretches.push(...spansOf(written, from))
        if (opensFootnote.test(text)) margins.push({ column: start.length + 4, isItem: true })
        if (opensElement.test(text)) margins.push({ column: start.length + 2, isItem: false })
      }
    } else isInText = false
    from = to + 1
  }
  return stretches
}
