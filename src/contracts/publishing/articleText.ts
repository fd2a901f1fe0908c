import { plainExcerpt } from '../notes/noteExcerpt.ts'

const headingOrItem = /^[^\S\n]*(?:#{1,6}|[-*+]|\d{1,9}[.)])[^\S\n].*[\p{L}\p{N}].*$/gmu
const endsSentence = /[.,;:!?…。，；：！？][*_~`"')\]]*\s*$/

/** Marks where headings and list items end: in one line, they would read like one sentence. */
const withSeparators = (markdown: string) =>
  markdown.replace(headingOrItem, (line) => (endsSentence.test(line) ? line : `${line} ·`))

const tableRow = /^[^\S\n]*\|.*\|[^\S\n]*$/gm

/** What only draws tables, tasks and formulas, or leads elsewhere. In one line of text, readers would see its source. */
const drawing: [RegExp, string][] = [
  // Formulas on lines of their own.
  [/^[^\S\n]*\$\$[\s\S]*?\$\$/gm, ''],
  // The line under the head of a table.
  [/^[^\S\n]*\|[ :|-]+$/gm, ''],
  // The box of a task.
  [/^([^\S\n]*[-*+][^\S\n]+)\[[ x]\][^\S\n]/gim, '$1'],
  // Forced line breaks, and empty paragraphs.
  [/\\$|^\u200b$/gm, ''],
  // Footnotes, and the addresses of links that stand elsewhere in the text.
  [/^ {0,3}\[[^[\]\n]+\]:.*$/gm, ''],
  [/\[\^[^[\]\s]+\]/g, ''],
  [/(!?)\[([^[\]\n]+)\]\[[^[\]\n]*\]/g, '$1[$2]()'],
  // Formulas within a line, but no prices. Those with commands are no text.
  [/(?<![\\$\w])\$(?=[^\s$])([^$\\\n]{1,500})(?<!\s)\$(?![$\w])/g, '$1'],
  [/(?<![\\$\w])\$(?=[^\s$])[^$\n]{1,500}(?<!\s)\$(?![$\w])/g, ''],
  // Highlighted words, as other programs write them.
  [/==(?=\S)([^=\n]{1,500})(?<!\s)==/g, '$1'],
]

const withoutDrawing = (markdown: string) =>
  drawing
    .reduce((text, [signs, shown]) => text.replace(signs, shown), markdown)
    .replace(tableRow, (row) => row.replace(/(?<!\\)\|/g, ' '))

/** The text of an article in one line, without pictures and the signs of Markdown. */
export const articleText = (markdown: string): string =>
  plainExcerpt(withoutDrawing(withSeparators(markdown)), { code: '', picture: '' })
    // Removed markup leaves a space before punctuation.
    .replace(/ (?=[,.;:!?])/g, '')
    .replace(/ ·$/, '')
