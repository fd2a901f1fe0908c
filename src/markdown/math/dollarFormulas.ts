import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'

// Without limits, it would take minutes to look for the ends of thousands of beginnings.

const inline = /(?<![\\\w/])\\\(([^\n$]{1,1000}?)\\\)/g

/** What has an index or a value: variables have one letter, unlike names of files and placeholders. */
const variable = /(?<![\p{L}\p{N}])\d*[a-zA-Z]\d?[_=]|\)=|[-+*/]\d+=/u.source

/** Brackets without a sign of a formula are words, as in `\[1\]` and `\[FIRST_NAME\]`. */
const sign = String.raw`(?=[^\]]{0,1000}?(?:\^|\\[a-zA-Z]| [=<>] |${variable}))`

const display = new RegExp(String.raw`(?<!\\)\\\[${sign}([^\n$]{1,1000}?)\\\]`, 'gu')

/** At the start of a line, up to an empty one. The end may not have arrived. */
const block = new RegExp(
  String.raw`^([ \t]*)\\\[${sign}((?:[^\n$]|\n(?![ \t]*\n)){1,3000}?)(\\\]|(?![\s\S]))`,
  'gmu',
)

/**
 * Writes formulas as notes do. Most models write `\(a\)` and `\[a\]`, of which Markdown would drop the backslashes, and show the source.
 */
export function dollarFormulas(markdown: string): string {
  const blocks = replaceOutsideCode(markdown, block, ([source, indent, formula = '', end]) =>
    // An escaped bracket in words may have a plain end, as in "\[TODO_1] buy milk".
    !end && formula.includes(']') ? source : `${indent}$$\n${indent}${formula.trim()}\n${indent}$$\n`,
  )
  const displayed = replaceOutsideCode(blocks, display, ([, formula = '']) => `$$${formula.trim()}$$`)
  return replaceOutsideCode(displayed, inline, ([, formula = '']) => `$${formula.trim()}$`)
}
