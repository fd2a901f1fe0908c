import { buffer } from 'node:stream/consumers'
import { analyse } from 'chardet'
import type { Entry, ZipFile } from 'yauzl'
import { decodeText, isUnicode, isUtf16, type OldEncodings } from './decodeText.ts'
import { encodingsOf, isLatin } from './windowsEncodings.ts'

/** How the texts of an archive are written. One system wrote them all, and the names of the files. */
export interface Writing {
  encodings: OldEncodings
  /** The letters beyond ASCII, in lower case. */
  letters: ReadonlySet<string>
}

/** Characters in Unicode, and as many bytes in an older encoding. */
const sampleSize = 200_000

/** Bytes of one text and of all. A small archive can expand to more than there is memory and time for. */
const longestRead = 10_000_000
const mostRead = 200_000_000

/** Bytes. Shorter samples fit several encodings. */
const shortestSample = 60

/** Of two tables that share most letters, detection names the standard, and Windows wrote its extension. */
const extensions: Record<string, string> = {
  'ISO-8859-1': 'windows-1252',
  'ISO-8859-2': 'windows-1250',
  'ISO-8859-7': 'windows-1253',
  'ISO-8859-8': 'windows-1255',
  'ISO-8859-9': 'windows-1254',
}

/** `languages` are those of the user, the preferred one first. */
export async function readWriting(
  zip: ZipFile,
  entries: readonly Entry[],
  languages: string,
): Promise<Writing> {
  const old: Buffer[] = []
  let [unicode, oldSize, readSize] = ['', 0, 0]
  for (const entry of entries.filter(isText)) {
    readSize += entry.uncompressedSize
    if (oldSize > sampleSize || readSize > mostRead) break
    // A damaged text is reported when its note is read.
    const text = await zip
      .openReadStreamPromise(entry)
      .then(buffer)
      .catch(() => Buffer.of())
    if (!isUnicode(text) && !isUtf16(text)) {
      old.push(text)
      oldSize += text.length
    } else if (unicode.length < sampleSize) unicode += decodeText(text)
  }
  const detected = detectEncoding(Buffer.concat(old).subarray(0, sampleSize))
  const expected = encodingsOf(languages)
  // Detection confuses Latin encodings, which share most letters.
  const encodings =
    detected && isLatin(detected)
      ? { possible: [...expected, detected] }
      : { known: detected, possible: expected }
  const texts = [unicode, ...old.map((text) => decodeText(text, encodings))].join(' ')
  return { encodings, letters: new Set(texts.toLowerCase().match(/(?=\P{ASCII})\p{L}/gu)) }
}

const isText = (entry: Entry) =>
  !entry.isEncrypted() &&
  entry.uncompressedSize <= longestRead &&
  /\.(?:md|markdown|txt)$/i.test(entry.fileNameRaw.toString('latin1'))

/** Returns undefined for Western texts, too: few words in another language would pass for one. */
function detectEncoding(sample: Buffer): string | undefined {
  if (sample.length < shortestSample) return undefined
  const encodings = analyse(sample).map(({ name }) => extensions[name] ?? name)
  const encoding = encodings.find((name) => /^(?:windows-\d+|Shift_JIS|EUC-KR|Big5|GB18030)$/.test(name))
  return encoding === 'windows-1252' ? undefined : encoding
}
