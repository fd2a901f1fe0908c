import { isUtf8 } from 'node:buffer'
import iconv from 'iconv-lite'
import { isLatin } from './windowsEncodings.ts'

const isBigEndian = (bytes: Buffer) => bytes[0] === 0xfe && bytes[1] === 0xff

export const isUtf16 = (bytes: Buffer) => (bytes[0] === 0xff && bytes[1] === 0xfe) || isBigEndian(bytes)

/** Whether a text is UTF-8, perhaps with a few damaged letters, as where a program has cut it. */
export function isUnicode(bytes: Buffer): boolean {
  if (isUtf8(bytes)) return true
  const letters = bytes.toString().replace(/\p{ASCII}+/gu, '')
  return letters.replaceAll('\uFFFD', '').length > letters.length * 0.75
}

/** The encodings that texts may have which are not UTF-8. */
export interface OldEncodings {
  /** That of nearly all texts. Undefined if there are too few to tell. */
  known?: string
  /** The others, the likeliest first. */
  possible: readonly string[]
}

export function decodeText(bytes: Buffer, encodings: OldEncodings = { possible: [] }): string {
  if (isUnicode(bytes)) return bytes.toString()
  if (isUtf16(bytes)) {
    return new TextDecoder(isBigEndian(bytes) ? 'utf-16be' : 'utf-16le', { ignoreBOM: true }).decode(bytes)
  }
  return iconv.decode(bytes, findEncoding(bytes, encodings) ?? 'windows-1252')
}

/**
 * The known encoding, or else the first that gives a text words in other letters than Latin ones. Western text can be decoded
 * as nearly anything, but its odd letters then stand alone, or within Latin words. Undefined if the text seems to be Western.
 */
export function findEncoding(bytes: Buffer, { known, possible }: OldEncodings): string | undefined {
  if (known && !iconv.decode(bytes, known).includes('\uFFFD')) return known
  const western = bytes.toString('latin1')
  const mayHaveCharacters = !/[a-z]/i.test(western) || characters.test(western)
  const fits = (encoding: string) => {
    const text = iconv.decode(bytes, encoding)
    if (text.includes('\uFFFD')) return false
    return hasOtherWords(text) || (mayHaveCharacters && /[\p{sc=Han}\p{sc=Hangul}]/u.test(text))
  }
  const latin = possible.find(isLatin)
  // Turkish words with several odd letters look like Chinese ones.
  return (latin ? possible : [...possible, 'GB18030']).find(fits) ?? latin
}

/** Some beside Latin words, as in "买 iPad" and "AI検索". Western words have neither such pairs nor four odd letters in a row. */
const characters = /(?<![a-z\x80-\xff])[\xb0-\xf7][\xa1-\xfe](?![a-z\x80-\xff])|[\x80-\xff]{4}/i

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
