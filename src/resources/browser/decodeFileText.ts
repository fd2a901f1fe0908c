/** What Windows wrote in these languages before UTF-8. Other files are taken for Western ones. */
const oldEncodings: Record<string, string> = {
  zh: 'gb18030',
  'zh-TW': 'big5',
  ja: 'shift_jis',
  ko: 'euc-kr',
  ru: 'windows-1251',
  uk: 'windows-1251',
  pl: 'windows-1250',
  tr: 'windows-1254',
  ar: 'windows-1256',
}

/** The text of a file. Many older ones are not in UTF-8. */
export function decodeFileText(bytes: ArrayBuffer, language: string): string {
  const [first, second] = new Uint8Array(bytes)
  const isWide = (first === 0xff && second === 0xfe) || (first === 0xfe && second === 0xff)
  if (isWide) return new TextDecoder(first === 0xff ? 'utf-16le' : 'utf-16be').decode(bytes)
  for (const encoding of ['utf-8', oldEncodings[language]]) {
    try {
      if (encoding) return new TextDecoder(encoding, { fatal: true }).decode(bytes)
    } catch {
      // The bytes are in another encoding.
    }
  }
  return new TextDecoder('windows-1252').decode(bytes)
}
