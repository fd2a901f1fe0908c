import { frontMatter } from '../transfer/frontMatter.ts'
import { closingRuns } from './closingRuns.ts'
import { withoutAddresses } from './withoutAddresses.ts'
import { wordsIn } from './wordsIn.ts'

/** Stands for what an excerpt leaves out. */
interface ExcerptLabels {
  code: string
  picture: string
}

const chinese: ExcerptLabels = { code: '代码片段', picture: '图片' }

const markup =
  /`+|<!--|<\/?[a-z][^<>]{0,5000}>|\\[!-/:-@[-`{-~]|&#x?[\da-f]{1,6};|&(?:amp|lt|gt|quot|nbsp);/gi

/** Characters. Backticks further apart are unrelated. */
const longestCodeSpan = 2000

/** Removes what readers never see: comments, HTML tags and escapes. `<img>` becomes a Markdown picture. */
export function visibleMarkdown(markdown: string): string {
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

/** Matches a formula. There, the characters of marks are signs: without its minus, it would be false. */
const formula = String.raw`\$\$[^$]+\$\$|\$(?=\S)[^$\n]+(?<=\S)\$(?!\d)`

const formulaOrMark = new RegExp(`(${formula})|[#>*_\`~-]`, 'g')

const checkbox = /(?<=^[^\S\n]{0,40}[-*+] )\[[ xX]\] /gm

const tableRow = /^[^\S\n]{0,3}\|.*\|[^\S\n]*$/gm
const cellBorder = /(?<!\\)\|/g

const standIn = (label: string) => ` [${label}] `

/** The text of a note in one line, without markup. */
export const plainExcerpt = (content: string, { code, picture }: ExcerptLabels = chinese): string =>
  withoutAddresses(
    visibleMarkdown(
      content
        .replace(frontMatter, '')
        .replace(/```[\s\S]*?```/g, standIn(code))
        .replace(checkbox, '')
        .replace(tableRow, (row) => row.replace(cellBorder, ' ')),
    ),
    standIn(picture),
  )
    .replace(formulaOrMark, (_, kept?: string) => kept ?? ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** The length of a note: Chinese and Japanese characters, and words of other scripts. */
export function countWords(content: string): number {
  const { characters, words } = wordsIn(plainExcerpt(content))
  return characters + words
}
