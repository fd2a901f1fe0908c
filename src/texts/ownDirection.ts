export type Direction = 'ltr' | 'rtl'

/** With the invisible marks that people type for a direction. */
const letter = /[\p{L}\u200E\u200F]/u

/** Hebrew, Arabic and their neighbours, and the joined letters of old files. */
const rightToLeft = /[\u0590-\u08FF\u200F\uFB1D-\uFDFF\uFE70-\uFEFC]/

/** The direction of the first letter, as browsers find it for `dir="auto"`. */
export function letterDirection(text: string): Direction | undefined {
  const [first] = letter.exec(text) ?? []
  if (!first) return undefined
  return rightToLeft.test(first) ? 'rtl' : 'ltr'
}

/**
 * The direction of a text. Tags and addresses count only if there is nothing else: they are often in another language.
 * A text without letters has no direction, where browsers would take it for English.
 */
export const ownDirection = (text: string): Direction | undefined =>
  letterDirection(text.replace(/(?:#|https?:\/\/)\S+/g, '')) ?? letterDirection(text)
