import { searchable } from '../../../contracts/searchable.ts'

const wordsOf = (text: string) => searchable(text).trim().split(/\s+/)

/** Scripts that put no blanks between words. */
const spaceless =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]/u

/** Whether every word of the search is a word of the text. The last one is still being typed, so a prefix is enough. */
export function matchesWords(text: string, search: string): boolean {
  const words = wordsOf(text)
  return wordsOf(search).every((wanted, index, { length }) =>
    words.some((word) => {
      if (spaceless.test(wanted)) return word.includes(wanted)
      return index === length - 1 ? word.startsWith(wanted) : word === wanted
    }),
  )
}
