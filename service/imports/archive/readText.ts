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

/** Whether an error is about the archive, not about a full or broken disk. */
export const isDamage = (error: unknown) => !(error instanceof Error && 'syscall' in error)

function decode(bytes: Buffer): string {
  const isUtf16 = bytes[0] === 0xff && bytes[1] === 0xfe
  for (const encoding of isUtf16 ? ['utf-16le'] : ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true, ignoreBOM: true }).decode(bytes)
    } catch {
      // Try the next one.
    }
  }
  return bytes.toString('latin1')
}
