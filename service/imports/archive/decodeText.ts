import { isUtf8 } from 'node:buffer'

/** One or two letters inside a word, or bytes with which no common Chinese character begins. */
const westernLetters =
  /(?<![\x80-\xff])(?:[\x80-\xff]|[\x80-\xa0\xf8-\xff][\x80-\xff]+|(?<=[a-z])[\x80-\xff]{2}(?=[a-z]))(?![\x80-\xff])/gi

/** Whether a text that is not UTF-8 is Western, and not Chinese. */
export function isWestern(bytes: Buffer): boolean {
  const text = bytes.toString('latin1')
  const letters = text.match(/[\x80-\xff]+/g)?.length ?? 0
  return (text.match(westernLetters)?.length ?? 0) * 2 > letters
}

export const isUtf16 = (bytes: Buffer) => bytes[0] === 0xff && bytes[1] === 0xfe

/** Whether a text is UTF-8, perhaps with a few damaged letters, as where a program has cut it. */
export function isUnicode(bytes: Buffer): boolean {
  if (isUtf8(bytes)) return true
  const letters = bytes.toString().replace(/\p{ASCII}+/gu, '')
  return letters.replaceAll('\uFFFD', '').length > letters.length * 0.75
}

/** `oldEncoding` is that of the archive's texts that are not UTF-8, if it is known. */
export function decodeText(bytes: Buffer, oldEncoding?: string): string {
  if (isUnicode(bytes)) return bytes.toString()
  const old = [oldEncoding ?? [], isWestern(bytes) ? 'windows-1252' : 'gb18030'].flat()
  for (const encoding of isUtf16(bytes) ? ['utf-16le'] : old) {
    try {
      return new TextDecoder(encoding, { fatal: true, ignoreBOM: true }).decode(bytes)
    } catch {
      // Try the next one.
    }
  }
  return bytes.toString('latin1')
}
