import type { ArchiveFile } from './archive/ArchiveFile.ts'
import { isReadable, readNoteText } from './archive/readText.ts'
import type { SortedArchive } from './archive/sortArchive.ts'
import type { ArchiveConverter } from './convert/ArchiveConverter.ts'

/**
 * Marks those of the notes with these ids whose files are still damaged, so that they don't come a second time. Resolves to
 * true if there are any.
 */
export async function markIncomplete(
  { notes }: SortedArchive,
  converter: ArchiveConverter,
  isOwn: boolean,
  ids: ReadonlySet<string>,
): Promise<boolean> {
  let areDamaged = false
  for (const note of notes) {
    const text = await readNoteText(note, isOwn)
    if (text === undefined) continue
    // Also for the others: a file belongs to the first note that shows it.
    const { files } = converter.convert(note, text)
    if (!ids.has(converter.idOf(note)) || (await areReadable(files))) continue
    converter.markIncomplete(note)
    areDamaged = true
  }
  return areDamaged
}

export async function areReadable(files: ArchiveFile[]): Promise<boolean> {
  for (const file of files) if (!(await isReadable(file))) return false
  return true
}
