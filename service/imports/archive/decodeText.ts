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

/** `oldEncoding` is that of the archive's texts that are not UTF-8, if it is known. */
export function decodeText(bytes: Buffer, oldEncoding?: string): string {
  const old = [oldEncoding ?? [], isWestern(bytes) ? 'windows-1252' : 'gb18030'].flat()
  for (const encoding of isUtf16(bytes) ? ['utf-16le'] : ['utf-8', ...old]) {
    try {
      return new TextDecoder(encoding, { fatal: true, ignoreBOM: true }).decode(bytes)
    } catch {
      // Try the next one.
    }
  }
  return bytes.toString('latin1')
}
