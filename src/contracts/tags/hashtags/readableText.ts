import { closingRuns } from '../../notes/closingRuns.ts'
import { isFormula } from '../../notes/isFormula.ts'
import { Emphasis } from './Emphasis.ts'
import { endOfElement, endOfTarget } from './markupEnds.ts'

/**
 * Returns what is rendered for each character of a block: the character itself, an empty string where Markdown drops
 * it, a space where markup separates two texts. Links, code and formulas become spaces.
 */
export const readableText = (block: string): string[] => new BlockReader(block).read()

/** The bound and the lookbehind prevent quadratic time for long words. */
const plainAddress = /(?:^|[\s(*_~])(?:https?:\/\/|www\.)[^\s<]{1,300}\.|(?<![\w.+-])[\w.+-]+@[\w-]+\.\w/i

/** Whether a block contains a link, written as one or as a plain address. */
export function containsLink(block: string): boolean {
  const reader = new BlockReader(block)
  const shown = reader.read().join('')
  return reader.hasLink || plainAddress.test(shown)
}

const markup = /\\[\s\S]|`+|\$+|<!--|<\/?[a-z]|!?\[|\]|&#?\w{1,31};|\||\*+|_+|(?<!~)~~?(?!~)/gi
const punctuation = /[!-/:-@[-`{-~]/
const cellEnd = /(?<!\\)\||\n/

/** Elements whose content is a link or code. */
const hidingElement = /<(\/?)(a|code|pre|script|style|textarea)(?=[\s>])/iy

const autolink = /^<(?:[a-z][a-z+.-]+:|[^\s@>]+@)[^\s>]*>$/i

/** Parses one block. Each method gets the index of a piece of markup, and returns where to continue. */
class BlockReader {
  readonly #block: string
  readonly #shown: string[]
  readonly #emphasis: Emphasis
  readonly #inTable: boolean
  readonly #lastComment: number
  /** Of code and formulas. */
  readonly #closingRun: ReturnType<typeof closingRuns>
  readonly #brackets: { from: number; isImage: boolean }[] = []
  readonly #hidden: { from: number; to: number }[] = []
  #element: { name: string; from: number } | undefined
  hasLink = false

  constructor(block: string) {
    this.#block = block
    this.#shown = block.split('')
    this.#emphasis = new Emphasis(block)
    this.#inTable = isTable(block)
    this.#lastComment = block.lastIndexOf('-->')
    this.#closingRun = closingRuns(block, /`+|\$+/g)
  }

  read(): string[] {
    const next = new RegExp(markup)
    for (let found = next.exec(this.#block); found; found = next.exec(this.#block)) {
      next.lastIndex = this.#readMarkup(found[0], found.index)
    }
    for (const { from, to } of this.#hidden) this.#shown.fill(' ', from, to)
    return this.#shown
  }

  #readMarkup(token: string, from: number): number {
    const end = from + token.length
    switch (token[0]) {
      case '\\':
        return this.#readEscape(from)
      case '`':
      case '$':
        return this.#readVerbatim(from, token)
      case '<':
        return token === '<!--' ? this.#readComment(from) : this.#readElement(from)
      case '&':
        return this.#show(characterOf(token), from, end)
      case ']':
        return this.#readLink(end)
      case '!':
      case '[':
        this.#brackets.push({ from, isImage: token[0] === '!' })
        return end
      case '|':
        return this.#inTable ? this.#show(' ', from, end) : end
      default:
        for (const delimiter of this.#emphasis.read(token, from)) {
          this.#shown.fill(' ', delimiter.from, delimiter.from + delimiter.length)
        }
        return end
    }
  }

  /** Replaces a range with a shorter text, at its end: a tag must end where its last character does. */
  #show(text: string | undefined, from: number, to: number): number {
    if (text === undefined) return to
    this.#shown.fill('', from, to)
    // An escaped "#" is plain punctuation: it ends a tag and starts none.
    this.#shown[to - 1] = text === '#' ? '.' : text
    return to
  }

  #hide(from: number, to: number): number {
    while ((this.#hidden.at(-1)?.from ?? -1) >= from) this.#hidden.pop()
    this.#hidden.push({ from, to })
    return to
  }

  #readEscape(from: number): number {
    const sign = this.#block[from + 1] ?? ''
    if (punctuation.test(sign)) return this.#show(sign, from, from + 2)
    return /[\r\n]/.test(sign) ? this.#show(' ', from, from + 1) : from + 1
  }

  /** Code and formulas end at the next run of the same length. In a table, both must be in the same cell. */
  #readVerbatim(from: number, delimiter: string): number {
    const start = from + delimiter.length
    const end = this.#closingRun(delimiter, start)
    if (end === undefined || (this.#inTable && cellEnd.test(this.#block.slice(start, end)))) return start
    const behind = end + delimiter.length
    if (delimiter === '$' && !isFormula(this.#block.slice(from, behind), this.#block[behind])) return start
    return this.#hide(from, behind)
  }

  /** The editor writes a comment before a "@" that must not become a link. */
  #readComment(from: number): number {
    if (from + 4 > this.#lastComment) return from + 4
    return this.#show('', from, this.#block.indexOf('-->', from + 4) + 3)
  }

  #readElement(from: number): number {
    const end = endOfElement(this.#block, from)
    if (end === undefined) return from + 1
    hidingElement.lastIndex = from
    const [, closes, name = ''] = hidingElement.exec(this.#block) ?? []
    if (name === 'a' || autolink.test(this.#block.slice(from, end))) this.hasLink = true
    if (name && !closes) this.#element ??= { name, from }
    if (closes && name === this.#element?.name) {
      this.#hide(this.#element.from, end)
      this.#element = undefined
    }
    return this.#hide(from, end)
  }

  #readLink(from: number): number {
    const bracket = this.#brackets.pop()
    const end = bracket && this.#block[from] === '(' ? endOfTarget(this.#block, from) : undefined
    if (!bracket || end === undefined) return from
    // A link may contain images, but no other link.
    if (!bracket.isImage) {
      this.#brackets.length = 0
      this.hasLink = true
    }
    return this.#hide(bracket.from, end)
  }
}

function isTable(block: string): boolean {
  const [, rule = ''] = block.split('\n', 2)
  return /^[\s|:-]+$/.test(rule) && rule.includes('-') && rule.includes('|')
}

const namedCharacters: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' }

/** Decodes a character reference such as "&#x64;". The editor writes them beside emphasis delimiters. */
function characterOf(reference: string): string | undefined {
  const [, hex, decimal] = /^&#(?:x([\da-f]+)|(\d+));$/i.exec(reference) ?? []
  const code = hex ? Number.parseInt(hex, 16) : Number(decimal)
  if (Number.isNaN(code)) return namedCharacters[reference.slice(1, -1)]
  return code <= 0x10ffff ? String.fromCodePoint(code) : undefined
}
