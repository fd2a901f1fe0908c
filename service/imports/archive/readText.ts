import { buffer } from 'node:stream/consumers'
import type { ArchiveFile } from './ArchiveFile.ts'
import { decodeText, isUnicode } from './decodeText.ts'

/** Returns undefined for a damaged file. */
export async function readText(file: ArchiveFile): Promise<string | undefined> {
  try {
    const bytes = await buffer(await file.open())
    return decodeText(bytes, isUnicode(bytes) ? undefined : await file.oldEncodings())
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
