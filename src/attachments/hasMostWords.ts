function wordsOf(text: string): string[] {
  const segments = new Intl.Segmenter(undefined, { granularity: 'word' }).segment(text.toLowerCase())
  return Array.from(segments).flatMap(({ segment, isWordLike }) => (isWordLike ? segment : []))
}

/** A word with the one before it, and with the one before that: the word between them may be another one in the other text. */
const linksOf = (word: string, index: number, words: readonly string[]) =>
  [1, 2].flatMap((distance) => (index < distance ? [] : `${words[index - distance]} ${word}`))

/** Whether most words of a transcript stand in a text in their order. People correct some, and Markdown escapes signs. */
export function hasMostWords(text: string, transcript: string): boolean {
  if (text.includes(transcript)) return true
  const links = new Set(wordsOf(text).flatMap(linksOf))
  const words = wordsOf(transcript)
  const linked = words.filter((...word) => linksOf(...word).some((link) => links.has(link)))
  // The first word has none before it.
  return linked.length > 0 && (linked.length + 1) * 2 > words.length
}
