import { applyEdits, type Edit } from './edits.ts'
import { type MarkdownToken, markdownTokens } from './markdownTokens.ts'

const icons = new Map(
  Object.entries({
    '📝': 'note',
    ℹ️: 'info',
    '📋': 'abstract summary tldr example',
    '☑️': 'todo',
    '💡': 'tip hint important',
    '✅': 'success check done',
    '❓': 'question help faq',
    '⚠️': 'warning caution attention',
    '❌': 'failure fail missing',
    '⚡': 'danger error',
    '🐞': 'bug',
    '💬': 'quote cite',
  }).flatMap(([icon, names]) => names.split(' ').map((name) => [name, icon])),
)

const head = /^>[ \t]?\[!([\w-]+)\][+-]?[ \t]*(.*)/

function calloutEdits(text: string, quote: MarkdownToken, prefixes: readonly MarkdownToken[]): Edit[] {
  const match = head.exec(text.slice(quote.from, quote.to))
  if (!match) return []
  const [line, kind = '', title = ''] = match
  const icon = icons.get(kind.toLowerCase()) ?? '💡'
  // Of the list item that it is in.
  const indent = ' '.repeat(quote.column - 1)
  const begin = `<callout icon="${icon}">\n${title.trim() && `\n${indent}**${title.trim()}**\n`}`
  const bodyFrom = quote.from + line.length
  const inside = prefixes.filter(
    ({ from, to, column }) => column === quote.column && from >= bodyFrom && to <= quote.to,
  )
  return [
    { from: quote.from, to: bodyFrom, text: begin },
    ...inside.map(({ from, to }) => ({ from, to, text: '' })),
    { from: quote.to, to: quote.to, text: `\n\n${indent}</callout>\n` },
  ]
}

/** Converts quotes that start with `[!note]` to callouts, including nested ones. */
export function convertCallouts(text: string): string {
  let converted = text
  // Each iteration converts one level of nesting.
  for (let level = 0; level < 5 && />[ \t]?\[!/.test(converted); level++) {
    const tokens = markdownTokens(converted)
    const quotes = tokens.filter(
      ({ type, from, column }) =>
        type === 'blockQuote' && !converted.slice(from - column + 1, from).includes('>'),
    )
    const prefixes = tokens.filter(({ type }) => type === 'blockQuotePrefix')
    const edits = quotes.flatMap((quote) => calloutEdits(converted, quote, prefixes))
    if (edits.length === 0) break
    converted = applyEdits(converted, edits)
  }
  return converted
}
