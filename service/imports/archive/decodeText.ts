import { isUtf8 } from 'node:buffer'
import iconv from 'iconv-lite'
import { isLatin } from './windowsEncodings.ts'

export const isUtf16 = (bytes: Buffer) => bytes[0] === 0xff && bytes[1] === 0xfe

/** Whether a text is UTF-8, perhaps with a few damaged letters, as where a program has cut it. */
export function isUnicode(bytes: Buffer): boolean {
  if (isUtf8(bytes)) return true
  const letters = bytes.toString().replace(/\p{ASCII}+/gu, '')
  return letters.replaceAll('\uFFFD', '').length > letters.length * 0.75
}

/** `encodings` are those that the text may have, the likeliest first. */
export function decodeText(bytes: Buffer, encodings: readonly string[] = []): string {
  if (isUnicode(bytes)) return bytes.toString()
  if (isUtf16(bytes)) return new TextDecoder('utf-16le', { ignoreBOM: true }).decode(bytes)
  return iconv.decode(bytes, findEncoding(bytes, encodings) ?? 'windows-1252')
}

/**
 * The first encoding that gives a text words in other letters than Latin ones. Western text can be decoded as nearly
 * anything, but its odd letters then stand alone, or within Latin words. Undefined if the text seems to be Western.
 */
export function findEncoding(bytes: Buffer, encodings: readonly string[]): string | undefined {
  const hasLatinLetters = /[a-z]/i.test(bytes.toString('latin1'))
  const fits = (encoding: string) => {
    const text = iconv.decode(bytes, encoding)
    if (text.includes('\uFFFD')) return false
    // A title may be a single Chinese or Korean character. "Öl" is one, too, if its letters are taken for a pair.
    return hasOtherWords(text) || (!hasLatinLetters && /[\p{sc=Han}\p{sc=Hangul}]/u.test(text))
  }
  return [...encodings, 'GB18030'].find(fits) ?? encodings.find(isLatin)
}

const otherLetter = '[[\\p{L}\\p{M}]--[\\p{scx=Latin}\\p{scx=Common}\\p{scx=Inherited}]]'
const otherLetters = new RegExp(otherLetter, 'gv')

/** Three letters in a row, or two that touch no others. */
const otherWords = new RegExp(`${otherLetter}{3,}|(?<!\\p{L})${otherLetter}{2}(?!\\p{L})`, 'gv')

/** Looks at the beginning of long texts. */
function hasOtherWords(text: string): boolean {
  const sample = text.slice(0, 100_000)
  const words = sample.match(otherWords) ?? []
  return words.join('').length * 2 > (sample.match(otherLetters) ?? []).length
}
