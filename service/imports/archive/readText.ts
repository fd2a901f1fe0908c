import { buffer } from 'node:stream/consumers'
import type { ArchiveFile } from './ArchiveFile.ts'

/** Returns undefined for a damaged file. */
export async function readText(file: ArchiveFile): Promise<string | undefined> {
  try {
    return decode(await buffer(await file.open()))
  } catch (error) {
    if (isDamage(error)) return undefined
    throw error
  }
}

/** Texts that Quenzo exported itself stay as they are. */
export async function readNoteText(file: ArchiveFile, isOwn: boolean): Promise<string | undefined> {
  const text = await readText(file)
  return isOwn ? text : text?.replace(/^\uFEFF/, '').replace(/\r\n?/g, '\n')
}

/** Whether a file can be read to its end. */
export async function isReadable(file: ArchiveFile): Promise<boolean> {
  try {
    for await (const _ of await file.open());
    return true
  } catch (error) {
    if (isDamage(error)) return false
    throw error
  }
}

/** Whether an error is about the archive, not about a full or broken disk. */
export const isDamage = (error: unknown) => !(error instanceof Error && 'syscall' in error)

/** One or two letters inside a word, or bytes with which no common Chinese character begins. */
const westernLetters =
  /(?<![\x80-\xff])(?:[\x80-\xff]|[\x80-\xa0\xf8-\xff][\x80-\xff]+|(?<=[a-z])[\x80-\xff]{2}(?=[a-z]))(?![\x80-\xff])/gi

/** Whether a text that is not UTF-8 is Western, and not Chinese. */
export function isWestern(bytes: Buffer): boolean {
  const text = bytes.toString('latin1')
  const letters = text.match(/[\x80-\xff]+/g)?.length ?? 0
  return (text.match(westernLetters)?.length ?? 0) * 2 > letters
}

function decode(bytes: Buffer): string {
  const isUtf16 = bytes[0] === 0xff && bytes[1] === 0xfe
  for (const encoding of isUtf16 ? ['utf-16le'] : ['utf-8', isWestern(bytes) ? 'windows-1252' : 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true, ignoreBOM: true }).decode(bytes)
    } catch {
      // Try the next one.
    }
  }
  return bytes.toString('latin1')
}
