const sameLetters = new Intl.Collator('en', { sensitivity: 'base', usage: 'search' })
const wordsOf = (text: string) => text.trim().split(/\s+/)

/** Whether every word of the search is a word of the text. The last one is still being typed, so a prefix is enough. */
export function matchesWords(text: string, search: string): boolean {
  const words = wordsOf(text)
  return wordsOf(search).every((wanted, index, { length }) =>
    words.some((word) => {
      const compared = index === length - 1 ? word.slice(0, wanted.length) : word
      return sameLetters.compare(compared, wanted) === 0
    }),
  )
}
