import { characterOf } from './characterReference.ts'
import { Emphasis } from './Emphasis.ts'
import { endOfElement, endOfTarget } from './markupEnds.ts'

const markup = /\\[\s\S]|`+|<!--|<\/?[a-z]|!?\[|\]|&#?\w{1,31};|\||\*+|_+|(?<!~)~~?(?!~)/gi
const punctuation = /[!-/:-@[-`{-~]/

/** What these elements hold is a link or code. */
const hidingElement = /<(\/?)(a|code|pre|script|style|textarea)(?=[\s>])/iy

function isTable(block: string): boolean {
  const [, rule = ''] = block.split('\n', 2)
  return /^[\s|:-]+$/.test(rule) && rule.includes('-') && rule.includes('|')
}

/** Reads one block. Each method takes where a piece of markup begins, and answers where the text behind it goes on. */
class BlockReader {
  readonly #block: string
  readonly #shown: string[]
  readonly #emphasis: Emphasis
  readonly #inTable: boolean
  readonly #lastComment: number
  /** Runs of backticks by length, the next one last: looking ahead from each takes minutes on a hostile text. */
  readonly #backticks: Map<number, RegExpExecArray[]>
  readonly #brackets: { from: number; ofPicture: boolean }[] = []
  readonly #hidden: { from: number; to: number }[] = []
  #element: { name: string; from: number } | undefined

  constructor(block: string) {
    this.#block = block
    this.#shown = block.split('')
    this.#emphasis = new Emphasis(block)
    this.#inTable = isTable(block)
    this.#lastComment = block.lastIndexOf('-->')
    this.#backticks = Map.groupBy([...block.matchAll(/`+/g)].reverse(), ([run]) => run.length)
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
        return this.#readCode(from, token.length)
      case '<':
        return token === '<!--' ? this.#readComment(from) : this.#readElement(from)
      case '&':
        return this.#show(characterOf(token), from, end)
      case ']':
        return this.#readLink(end)
      case '!':
      case '[':
        this.#brackets.push({ from, ofPicture: token[0] === '!' })
        return end
      case '|':
        return this.#inTable ? this.#show(' ', from, end) : end
      default:
        for (const mark of this.#emphasis.read(token, from)) {
          this.#shown.fill(' ', mark.from, mark.from + mark.length)
        }
        return end
    }
  }

  /** Puts a text in the place of a longer one; at its end, so that a tag ends where its last character does. */
  #show(text: string | undefined, from: number, to: number): number {
    if (text === undefined) return to
    this.#shown.fill('', from, to)
    // An escaped "#" is there to be read as it is: like other punctuation, it ends a tag and starts none.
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

  #readCode(from: number, length: number): number {
    const runs = this.#backticks.get(length) ?? []
    while ((runs.at(-1)?.index ?? Infinity) <= from) runs.pop()
    const last = runs.at(-1)
    return last ? this.#hide(from, last.index + length) : from + length
  }

  /** Comments show nothing: the editor puts an empty one before a "@" that is to be no link. */
  #readComment(from: number): number {
    if (from + 4 > this.#lastComment) return from + 4
    return this.#show('', from, this.#block.indexOf('-->', from + 4) + 3)
  }

  #readElement(from: number): number {
    const end = endOfElement(this.#block, from)
    if (end === undefined) return from + 1
    hidingElement.lastIndex = from
    const [, closes, name = ''] = hidingElement.exec(this.#block) ?? []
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
    // A link holds pictures but no other link.
    if (!bracket.ofPicture) this.#brackets.length = 0
    return this.#hide(bracket.from, end)
  }
}

/**
 * What a reader sees in the place of each character of a block: the character itself, nothing where Markdown drops
 * it, a blank where markup parts two runs of text. Links and code are blank as a whole.
 */
export const readableText = (block: string): string[] => new BlockReader(block).read()
