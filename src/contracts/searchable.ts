import { withFewMarks } from './composed.ts'

/**
 * Accents and vowel marks of Latin, Greek, Cyrillic, Hebrew and Arabic letters. Those of Japanese, Thai or Hindi make other letters,
 * and so do the breve of "й" and the stroke of "≠".
 */
const accents =
  /[\u0300-\u0305\u0307-\u0337\u0339-\u036F\u0591-\u05BD\u05BF\u05C1\u05C2\u05C4\u05C5\u05C7\u0640\u064B-\u065F\u0670]|(?<![ИиУу])\u0306/g

/** Soft hyphens, joiners, and what chooses between forms of a character. */
const invisible = /\p{Default_Ignorable_Code_Point}/gu

/** Letters whose strokes are no accents to Unicode, and those that Arabic and Persian keyboards write differently. */
const variants: Record<string, string> = { Đ: 'D', Ł: 'L', Ø: 'O', ك: 'ک', ي: 'ی', ى: 'ی', ة: 'ه' }

const arabicDigits = /[٠-٩۰-۹]/g

/** Both rows of Arabic digits begin at a multiple of 16. */
const plainDigit = (digit: string) => String(digit.charCodeAt(0) % 16)

/** Folds what people don't type in a search: letter case, accents, joiners, and the widths of letters and digits. */
export const searchable = (text: string) =>
  withFewMarks(text)
    .normalize('NFKD')
    .replace(accents, '')
    .replace(invisible, '')
    .normalize('NFKC')
    .toUpperCase()
    .replace(/[ĐŁØكيىة]/g, (letter) => variants[letter] ?? letter)
    .replace(arabicDigits, plainDigit)

/** The words of a search. Quotation marks around them are no part of what people look for. */
export const searchWords = (search: string): string[] =>
  searchable(search)
    .split(/\s+/)
    .map((word) => word.replace(/^["'“”„‘’«»「」『』]+|["'“”„‘’«»「」『』]+$/g, ''))
    .filter(Boolean)

/** What stands before the thousands of a price: "1000" is not "10.00". */
const priceSign = "[ .,'’](?=\\d{3})"

/** What stands between the digits of telephone numbers and accounts, whose groups have any length. */
const numberSign = "[ .,'’()/‐–-]{1,3}(?=\\d)"

const joinDigits = (text: string, between: string) => text.replace(new RegExp(`(?<=\\d)${between}`, 'g'), '')

/** Those of bank accounts. */
const longestFigure = 34

/** A pattern that finds a word in searchable text, and a figure of four digits or more however it is written. */
export function wordPattern(word: string): string {
  const between = /\d{8}/.test(joinDigits(word, numberSign)) ? numberSign : priceSign
  const figure = joinDigits(word, between)
  const isFigure = /\d{4}/.test(figure) && figure.length <= longestFigure
  const pattern = (isFigure ? figure : word).replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
  return isFigure ? pattern.replace(/(?<=\d)(?=\d)/g, `(?:${between})?`) : pattern
}

/**
 * The place in a text at which its searchable form has this length. Folding makes some letters longer, such as "ß", and
 * others shorter.
 */
export function placeInText(text: string, length: number): number {
  let from = 0
  let to = text.length
  while (from < to) {
    const middle = Math.ceil((from + to) / 2)
    if (searchable(text.slice(0, middle)).length > length) to = middle - 1
    else from = middle
  }
  return from
}

/** Whether the service's search for the text finds a file or folder of this name. A blank search finds all. */
export const matchesSearch = (name: string, text: string) =>
  searchable(name).includes(searchable(text.trim()))

const withoutAccents = (text: string) =>
  searchable(withFewMarks(text).normalize('NFKD').replace(/\p{M}/gu, ''))

/** Whether the texts contain every word of a search, ignoring case and accents. A blank search finds all. */
export function findsAll(search: string, { in: texts }: { in: readonly string[] }): boolean {
  const text = withoutAccents(texts.join(' '))
  return withoutAccents(search)
    .split(/\s+/)
    .every((word) => text.includes(word))
}
