/** Characters of scripts that are counted one by one: Chinese, and the Japanese syllables. */
const singleCharacters = /[\u3040-\u30FF\u3400-\u9FFF]/g

/** Scripts that write words without spaces between them. */
const unspaced = /[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]+/gu

/** Hindi vowels are marks, and Persian words contain joiners. */
const spacedWord = /[\p{L}\p{N}][\p{L}\p{M}\p{N}\u200C\u200D]*/gu

/** Characters. Longer texts would hold up the service, and count each of their runs as a word. */
const longestSeparated = 1_000_000

function separateWords(text: string): string {
  if (text.length > longestSeparated || text.search(unspaced) === -1) return text
  const words = new Intl.Segmenter('th', { granularity: 'word' })
  return text.replace(unspaced, (run) => Array.from(words.segment(run), ({ segment }) => segment).join(' '))
}

/** How many Chinese and Japanese characters a text has, and how many words of other scripts. */
export function wordsIn(text: string) {
  const characters = text.match(singleCharacters)?.length ?? 0
  const words = separateWords(text.replace(singleCharacters, ' ')).match(spacedWord)?.length ?? 0
  return { characters, words }
}
