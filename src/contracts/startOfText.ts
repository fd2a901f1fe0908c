const letters = new Intl.Segmenter(undefined, { granularity: 'grapheme' })

/** Longer than what people see as one letter or emoji. */
const longestLetter = 64

/**
 * The beginning of a text, with at most so many UTF-16 units. Half an emoji would show as a question mark, and a Hindi
 * letter without its vowel as another one.
 */
export function startOfText(text: string, longest: number): string {
  if (text.length <= longest) return text
  const cut = letters.segment(text.slice(0, longest + longestLetter)).containing(longest)
  return text.slice(0, cut?.index || longest)
}
