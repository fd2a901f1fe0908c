/** How the table of open containers writes a quote; a list item stands there with its indentation. */
const quote = 0

const listMark = /(?:[-+*]|\d{1,9}[.)])(?=\s|$)/y

/** Reads the blanks and marks at the start of a Markdown line, by columns: a tab reaches to the next fourth one. */
export class LineStart {
  readonly #line: string
  /** The first character that is not blank, and its column. */
  at = 0
  #column = 0
  /** The column at which the content of the innermost container begins. */
  margin = 0

  constructor(line: string) {
    this.#line = line
    this.#skipBlanks()
  }

  get indent() {
    return this.#column - this.margin
  }

  get isBlank() {
    return this.at === this.#line.length
  }

  /** Whether the line goes on in a container that an earlier line opened. */
  continues(container = quote): boolean {
    if (container === quote) return this.#opensQuote()
    if (this.isBlank) return true
    if (this.indent < container) return false
    this.margin += container
    return true
  }

  /** The quote or list item that begins here, if one does. */
  opens(): number | undefined {
    if (this.#opensQuote()) return quote
    if (this.indent > 3) return undefined
    listMark.lastIndex = this.at
    const [mark] = listMark.exec(this.#line) ?? []
    if (!mark) return undefined
    const outer = this.margin
    this.#take(mark.length)
    // More blanks than four belong to the code that the item begins with.
    this.margin += this.isBlank || this.indent > 4 ? 1 : this.indent
    return this.margin - outer
  }

  #opensQuote(): boolean {
    if (this.indent > 3 || this.#line[this.at] !== '>') return false
    this.#take(1)
    if (this.indent > 0) this.margin++
    return true
  }

  #take(length: number) {
    this.at += length
    this.#column += length
    this.margin = this.#column
    this.#skipBlanks()
  }

  #skipBlanks() {
    for (; /[ \t\r]/.test(this.#line[this.at] ?? ''); this.at++) {
      this.#column += this.#line[this.at] === '\t' ? 4 - (this.#column % 4) : 1
    }
  }
}
