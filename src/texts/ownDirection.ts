export type Direction = 'ltr' | 'rtl'

/** With the invisible marks that people type for a direction. */
const letter = /[\p{L}\u200E\u200F]/u

/** Hebrew, Arabic and their neighbours, and the joined letters of old files. */
const rightToLeft = /[\u0590-\u08FF\u200F\uFB1D-\uFDFF\uFE70-\uFEFC]/

const word = /\p{L}[\p{L}\p{M}\p{N}]*/gu

export const hasRightToLeft = (text: string) => rightToLeft.test(text)

/** The direction of the first letter, as browsers find it for `dir="auto"`. */
export function letterDirection(text: string): Direction | undefined {
  const [first] = letter.exec(text) ?? []
  if (!first) return undefined
  return rightToLeft.test(first) ? 'rtl' : 'ltr'
}

/**
 * The direction of a text: that of its first letter, unless a Latin name begins an Arabic or Hebrew sentence. Tags and
 * addresses count only if there is nothing else: they are often in another language. A text without letters has no
 * direction, where browsers would take it for English.
 */
export function ownDirection(text: string): Direction | undefined {
  const direction = letterDirection(withoutNames(text)) ?? letterDirection(text)
  return direction === 'ltr' && shareFromRight(text) > 0.5 ? 'rtl' : direction
}

/**
 * How many words of a line are Arabic or Hebrew that begins with a Latin letter, by which browsers would take it for a Latin
 * one. With most, it is read from the right; with half, only in an Arabic list.
 */
export function arabicWords(line: string): 'most' | 'half' | undefined {
  const share = letterDirection(line) === 'ltr' ? shareFromRight(line) : 0
  if (share > 0.5) return 'most'
  return share === 0.5 ? 'half' : undefined
}

const withoutNames = (text: string) => text.replace(/(?:#|https?:\/\/)\S+/g, '')

/** The share of Arabic and Hebrew words, from 0 to 1. */
function shareFromRight(text: string): number {
  if (!hasRightToLeft(text)) return 0
  const words = withoutNames(text).match(word) ?? []
  return words.filter(hasRightToLeft).length / (words.length || 1)
}
