export type Direction = 'ltr' | 'rtl'

const letter = /[\p{L}\u200E\u200F]/u

/** Hebrew, Arabic and their neighbours, the invisible mark that people type for them, and letters of old files. */
const rightToLeft = /[\u0590-\u08FF\u200F\uFB1D-\uFDFF\uFE70-\uFEFC]/

/**
 * The direction of a text by its first letter. Tags and addresses count only if there is nothing else: they are often
 * in another language. A text without letters has no direction, where browsers would take it for English.
 */
export function ownDirection(text: string): Direction | undefined {
  const [first] = letter.exec(text.replace(/(?:#|https?:\/\/)\S+/g, '')) ?? letter.exec(text) ?? []
  if (!first) return undefined
  return rightToLeft.test(first) ? 'rtl' : 'ltr'
}
