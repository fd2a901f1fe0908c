/** Open containers are stored as numbers: this for a quote, or the content indentation of a list item. */
const quote = 0

const listMarker = /(?:[-+*]|\d{1,9}[.)])(?=\s|$)/y

/** Parses the indentation and markers at the start of a Markdown line. Counts columns, because of tab stops. */
export class LineStart {
  readonly #line: string
  /** The index of the first character that is not blank. */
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

  /** Whether the line continues an open container. */
  continues(container = quote): boolean {
    if (container === quote) return this.#opensQuote()
    if (this.isBlank) return true
    if (this.indent < container) return false
    this.margin += container
    return true
  }

  /** Returns the quote or list item that starts here, if any. */
  opens(): number | undefined {
    if (this.#opensQuote()) return quote
    if (this.indent > 3) return undefined
    listMarker.lastIndex = this.at
    const [marker] = listMarker.exec(this.#line) ?? []
    if (!marker) return undefined
    const outer = this.margin
    this.#consume(marker.length)
    // More than four spaces are the indentation of a code block in the item.
    this.margin += this.isBlank || this.indent > 4 ? 1 : this.indent
    return this.margin - outer
  }

  #opensQuote(): boolean {
    if (this.indent > 3 || this.#line[this.at] !== '>') return false
    this.#consume(1)
    if (this.indent > 0) this.margin++
    return true
  }

  #consume(length: number) {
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
