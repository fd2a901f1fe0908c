import { replaceOutsideCode } from '../text/outsideCode.ts'

/**
 * Formulas as most models write them: `\(a\)`, and `\[a\]` on lines of their own, whose end may not have arrived. Brackets without a sign
 * of a formula are words, as in `\[1\]`.
 */
const texFormula =
  /(?<![\\\w/])\\\(([^\n$]+?)\\\)|^([ \t]*)\\\[(?=[^\]]*?(?:[\^_=]|\\[a-zA-Z]))([^$]+?)(?:\\\]|(?![\s\S]))/gm

/** Writes them as notes do. Markdown would drop their backslashes, and show the source. */
export const dollarFormulas = (markdown: string): string =>
  replaceOutsideCode(markdown, texFormula, ([, inline, indent = '', block = '']) =>
    inline ? `$${inline.trim()}$` : `${indent}$$\n${indent}${block.trim()}\n${indent}$$\n`,
  )
