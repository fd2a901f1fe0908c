export interface ShownLine {
  text: string
  /** Also the source of a diagram or formula. */
  isCode: boolean
}

/** Begins or ends a block of code or math. */
const fence = /^\s*(?:`{3,}[^`]*|~{3}.*|\${2}\s*)$/

/** Returns the lines of a note without the marks that make code blocks and tables. */
export function* shownLines(content: string): Generator<ShownLine> {
  let isCode = false
  for (const [line] of content.matchAll(/[^\r\n]+/g)) {
    if (fence.test(line)) isCode = !isCode
    else yield { text: isCode ? line : line.replace(tableRow, withoutCellMarks), isCode }
  }
}

export const tableRow = /^[ \t]*\|.*\|[ \t]*$/gm

export const withoutCellMarks = (row: string) =>
  row
    .split(/(?<!\\)\|/)
    .map((cell) => cell.trim())
    .filter((cell) => /[^:-]/.test(cell))
    .join(' ')
