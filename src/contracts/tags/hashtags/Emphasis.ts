/** Finds emphasis delimiters among the same characters in plain text: "_a_" has two, "snake_case" none. */
export class Emphasis {
  readonly #text: string
  /** Unclosed opening runs, by delimiter. */
  readonly #open: Record<string, Run[]> = { '*': [], _: [], '~': [], '~~': [] }

  constructor(text: string) {
    this.#text = text
  }

  /** Reads the next delimiter run. Returns the delimiters that it completes, opening and closing ones. */
  read(characters: string, from: number): Run[] {
    const delimiter = characters.startsWith('~') ? characters : characters.charAt(0)
    const open = this.#open[delimiter] ?? []
    const before = this.#text[from - 1]
    const after = this.#text[from + characters.length]
    const opens = flanks(after, before)
    const closes = flanks(before, after)
    const inWord = delimiter === '_' && opens && closes
    const run = { from, length: characters.length }
    const delimiters: Run[] = []

    while (closes && (!inWord || isPunctuation(after)) && run.length > 0) {
      const opener = open.at(-1)
      if (!opener) break
      const length = Math.min(opener.length, run.length)
      opener.length -= length
      delimiters.push({ from: opener.from + opener.length, length }, { from: run.from, length })
      run.from += length
      run.length -= length
      if (opener.length === 0) open.pop()
    }
    if (opens && (!inWord || isPunctuation(before)) && run.length > 0) open.push(run)
    return delimiters
  }
}

interface Run {
  from: number
  length: number
}

/** Whether a delimiter run between two characters flanks the text on the side of the first. */
const flanks = (text?: string, other?: string) =>
  !isBlank(text) && (!isPunctuation(text) || isBlank(other) || isPunctuation(other))

const isBlank = (sign = ' ') => /\s/.test(sign)
const isPunctuation = (sign = ' ') => /[\p{P}\p{S}]/u.test(sign)
