import { closingRuns } from '../../../src/contracts/notes/closingRuns.ts'
import { frontMatter } from '../../../src/contracts/transfer/frontMatter.ts'

const markup =
  /`+|<!--|<\/?[a-z][^<>]{0,5000}>|\\[!-/:-@[-`{-~]|&#x?[\da-f]{1,6};|&(?:amp|lt|gt|quot|nbsp);/gi

/** Characters. Backticks further apart are unrelated. */
const longestCodeSpan = 2000

/** Removes what readers never see: comments, HTML tags and escapes. `<img>` becomes a Markdown picture. */
function visibleMarkdown(markdown: string, keepsDays: boolean): string {
  const closingRun = closingRuns(markdown, /`+/g)
  const lastComment = markdown.lastIndexOf('-->')
  const next = new RegExp(markup)
  const shown: string[] = []
  let done = 0
  for (let found = next.exec(markdown); found; found = next.exec(markdown)) {
    const { 0: token, index } = found
    if (token[0] === '`') {
      const end = closingRun(token, next.lastIndex) ?? Infinity
      if (end - next.lastIndex <= longestCodeSpan) next.lastIndex = end + token.length
      continue
    }
    if (keepsDays && token.startsWith('<date ')) continue
    if (token === '<!--') {
      if (next.lastIndex > lastComment) continue
      next.lastIndex = markdown.indexOf('-->', next.lastIndex) + 3
    }
    shown.push(markdown.slice(done, index), textOf(token))
    done = next.lastIndex
  }
  return shown.join('') + markdown.slice(done)
}

/** Returns the visible text of a tag, comment or escape. */
function textOf(token: string): string {
  if (token[0] === '<') return /^<img\s/i.test(token) ? '![]()' : ''
  return token[0] === '\\' ? token.slice(1) : characterOf(token)
}

const named: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' }

function characterOf(reference: string): string {
  const [, hex, decimal] = /^&#(?:x([\da-f]+)|(\d+));$/i.exec(reference) ?? []
  const code = hex ? Number.parseInt(hex, 16) : Number(decimal)
  if (Number.isNaN(code)) return named[reference.slice(1, -1).toLowerCase()] ?? reference
  return code <= 0x10ffff ? String.fromCodePoint(code) : ''
}

// Also matches unclosed links, which are kept. Otherwise the regex would scan again from each bracket inside them.
const pictures = /!\[[^[\]\n]*\]\([^)\n]*(\)?)/g
const links = /\[([^[\]\n]*)\]\([^)\n]*(\)?)/g

/** The text of a note without addresses and what readers never see. The index has no days either. */
export const indexedText = (markdown: string, keepsDays = false): string =>
  visibleMarkdown(markdown.replace(frontMatter, ''), keepsDays)
    .replace(pictures, (found, end) => (end ? ' ' : found))
    .replace(links, (found, text, end) => (end ? text : found))
