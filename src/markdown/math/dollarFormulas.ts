import { replaceOutsideCode } from '../text/outsideCode.ts'

// Without limits, it would take minutes to look for the ends of thousands of beginnings.

const inline = /(?<![\\\w/])\\\(([^\n$]{1,1000}?)\\\)/g

/** Brackets without a sign of a formula are words, as in `\[1\]`. */
const display = /(?<!\\)\\\[(?=[^\]]{0,1000}?(?:[\^_=]|\\[a-zA-Z]))([^\n$]{1,1000}?)\\\]/g

/** On lines of their own. The end may not have arrived. */
const block = /^([ \t]*)\\\[(?=[^\]]{0,1000}?(?:[\^_=]|\\[a-zA-Z]))([^$]{1,3000}?)(?:\\\]|(?![\s\S]))/gm

/**
 * Writes formulas as notes do. Most models write `\(a\)` and `\[a\]`, of which Markdown would drop the backslashes, and show the source.
 */
export function dollarFormulas(markdown: string): string {
  const blocks = replaceOutsideCode(
    markdown,
    block,
    ([, indent, formula = '']) => `${indent}$$\n${indent}${formula.trim()}\n${indent}$$\n`,
  )
  const displayed = replaceOutsideCode(blocks, display, ([, formula = '']) => `$$${formula.trim()}$$`)
  return replaceOutsideCode(displayed, inline, ([, formula = '']) => `$${formula.trim()}$`)
}
