import { stripInlineMarkdown } from '../../markdown/text/stripInlineMarkdown.ts'

/** The marks before the text of a heading, a quote, a list item or a task. */
const blockMarks = /^\s*(?:#{1,6}\s+)?(?:>\s*)?(?:[-*+]\s+(?:\[[ xX]\](?:\s+|$))?)?/

/** A line across the page. */
const rule = /^\s*([-*_])(?:[ \t]*\1){2,}\s*$/

/** The words of one line of Markdown. */
export const plainLine = (line: string): string =>
  rule.test(line) ? '' : stripInlineMarkdown(line.replace(blockMarks, ''))
