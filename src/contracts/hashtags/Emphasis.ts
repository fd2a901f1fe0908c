interface Run {
  from: number
  length: number
}

const isBlank = (sign = ' ') => /\s/.test(sign)
const isPunctuation = (sign = ' ') => /[\p{P}\p{S}]/u.test(sign)

/** Whether a mark between the two signs belongs to the text on the side of the first. */
const clingsTo = (text?: string, other?: string) =>
  !isBlank(text) && (!isPunctuation(text) || isBlank(other) || isPunctuation(other))

/** Tells the marks of emphasis from the same signs in the text: "_a_" has two, "snake_case" none. */
export class Emphasis {
  readonly #text: string
  /** Runs that wait for their partner, by what may close them. */
  readonly #open: Record<string, Run[]> = { '*': [], _: [], '~': [], '~~': [] }

  constructor(text: string) {
    this.#text = text
  }

  /** Takes the next run of such signs and answers the marks that it settles, its partners' among them. */
  read(signs: string, from: number): Run[] {
    const kind = signs.startsWith('~') ? signs : signs.charAt(0)
    const open = this.#open[kind] ?? []
    const before = this.#text[from - 1]
    const after = this.#text[from + signs.length]
    const opens = clingsTo(after, before)
    const closes = clingsTo(before, after)
    const inWord = kind === '_' && opens && closes
    const run = { from, length: signs.length }
    const marks: Run[] = []

    while (closes && (!inWord || isPunctuation(after)) && run.length > 0) {
      const partner = open.at(-1)
      if (!partner) break
      const length = Math.min(partner.length, run.length)
      partner.length -= length
      marks.push({ from: partner.from + partner.length, length }, { from: run.from, length })
      run.from += length
      run.length -= length
      if (partner.length === 0) open.pop()
    }
    if (opens && (!inWord || isPunctuation(before)) && run.length > 0) open.push(run)
    return marks
  }
}
