import { longestText } from '../../../src/contracts/notes/noteInputs.ts'
import type { ArchiveFile } from './ArchiveFile.ts'
import type { ArchiveRules } from './archiveRules.ts'
import { readText } from './readText.ts'

export interface SortedArchive {
  notes: ArchiveFile[]
  /** Everything else. */
  files: ArchiveFile[]
}

/** Bytes that a character takes at most. */
const widestCharacter = 4

async function isTooLong(file: ArchiveFile): Promise<boolean> {
  if (file.size <= longestText) return false
  if (file.size > longestText * widestCharacter) return true
  const text = await readText(file)
  return text !== undefined && text.length > longestText
}

/**
 * Separates the notes of an archive from its other files. Texts that are too long for a note are files: a small archive can
 * hold many.
 */
export async function sortArchive(
  files: readonly ArchiveFile[],
  { isNote, isSkipped, fileFolder }: ArchiveRules,
): Promise<SortedArchive> {
  const paths = new Set(files.map(({ path }) => path))
  const sorted: SortedArchive = { notes: [], files: [] }
  for (const file of files) {
    if (isSkipped?.(file, paths)) continue
    const isText = !(fileFolder && file.path.startsWith(fileFolder)) && isNote(file, paths)
    if (isText && !(await isTooLong(file))) sorted.notes.push(file)
    else sorted.files.push(file)
  }
  return sorted
}
