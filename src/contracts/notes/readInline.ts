import { closingRuns } from './closingRuns.ts'
import { isFormula } from './isFormula.ts'

/** Offsets in a text, the end being exclusive. */
export interface TextRange {
  from: number
  to: number
}

export interface SourceRanges {
  /** Of code and math. */
  code: TextRange[]
  comments: TextRange[]
}

const markup = /\\[\s\S]|`+|\$+|<!--/g
const commentEndOrGap = /-->|\n(?=[ \t\r]*\n)/g

/** The line below the head of a table. */
const tableRule = /\n[ \t>]*(?=[^\n]*\|)[|:-][ \t|:-]*(?:\r?\n|$)/
const cellEnd = /(?<!\\)\||\n/

export interface SourceText extends TextRange {
  /** Lines that begin with a comment are HTML, in which no other signs count. All others are a paragraph, heading or table. */
  isHtml: boolean
}

/** Adds the code, math and comments within these texts, which must be in order. */
export function readInline(markdown: string, texts: SourceText[], { code, comments }: SourceRanges) {
  const closing = closingRuns(markdown.includes('-->') ? markdown : '', commentEndOrGap)
  for (const { from, to, isHtml } of texts) {
    const text = markdown.slice(from, to)
    if (!/[`$]|<!--/.test(text)) continue
    const closingRun = closingRuns(text, /`+|\$+/g)
    const isInTable = tableRule.test(text)
    const next = new RegExp(isHtml ? /<!--/g : markup)
    // A comment may have begun in the text before.
    next.lastIndex = Math.max(0, (comments.at(-1)?.to ?? 0) - from)
    for (let found = next.exec(text); found; found = next.exec(text)) {
      const [mark] = found
      const start = next.lastIndex
      if (mark === '<!--') {
        const end = closing('-->', from + start - 2)
        // Within a paragraph, it is text if an empty line comes first.
        if (end === undefined || (end > to && end > (closing('\n', from + start) ?? Infinity))) continue
        comments.push({ from: from + found.index, to: end + 3 })
        next.lastIndex = end + 3 - from
      } else if (mark[0] !== '\\') {
        const end = closingRun(mark, start)
        if (end === undefined) continue
        const source = text.slice(found.index, end + mark.length)
        // In a table, both must be in the same cell.
        if (isInTable && cellEnd.test(source)) continue
        if (mark === '$' && !isFormula(source, text[end + 1])) continue
        code.push({ from: from + found.index, to: from + end + mark.length })
        next.lastIndex = end + mark.length
      }
    }
  }
}
