import { frontMatter } from '../transfer/frontMatter.ts'
import { withoutAddresses } from './withoutAddresses.ts'

/** Stands for what an excerpt leaves out. Empty ones leave no trace. */
export interface ExcerptLabels {
  code: string
  picture: string
}

const chinese: ExcerptLabels = { code: '代码片段', picture: '图片' }

/** Quantifiers are bounded, or a hostile text of unclosed brackets would take minutes. */
const codeSpan = /(`+)(?!`)[\s\S]{1,2000}?(?<!`)\1(?!`)/
const comment = /<!--[\s\S]{0,5000}?-->/
const element = /<\/?[a-z][^<>]{0,5000}>/
const escaped = /\\[!-/:-@[-`{-~]|&#x?[\da-f]{1,6};|&(?:amp|lt|gt|quot|nbsp);/
const markup = new RegExp([codeSpan, comment, element, escaped].map(({ source }) => source).join('|'), 'gi')

/** Removes what readers never see: comments, HTML tags and escapes. `<img>` becomes a Markdown picture. */
export const visibleMarkdown = (markdown: string): string =>
  markdown.replace(markup, (found) => {
    switch (found[0]) {
      case '`':
        return found
      case '<':
        return /^<img\s/i.test(found) ? '![]()' : ''
      case '\\':
        return found.slice(1)
      default:
        return characterOf(found)
    }
  })

const named: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' }

function characterOf(reference: string): string {
  const [, hex, decimal] = /^&#(?:x([\da-f]+)|(\d+));$/i.exec(reference) ?? []
  const code = hex ? Number.parseInt(hex, 16) : Number(decimal)
  if (Number.isNaN(code)) return named[reference.slice(1, -1).toLowerCase()] ?? reference
  return code <= 0x10ffff ? String.fromCodePoint(code) : ''
}

const standIn = (label: string) => (label ? ` [${label}] ` : ' ')

/** The text of a note in one line, without markup. */
export const plainExcerpt = (content: string, { code, picture }: ExcerptLabels = chinese): string =>
  withoutAddresses(
    visibleMarkdown(content.replace(frontMatter, '').replace(/```[\s\S]*?```/g, standIn(code))),
    standIn(picture),
  )
    .replace(/[#>*_`~-]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()

const hanCharacter = /[\u3400-\u9FFF]/g

/** The length of a note: Chinese characters, and words of other scripts. */
export function countWords(content: string): number {
  const text = plainExcerpt(content)
  const words = text.replace(hanCharacter, ' ').match(/[\p{L}\p{N}]+/gu)
  return (text.match(hanCharacter)?.length ?? 0) + (words?.length ?? 0)
}
