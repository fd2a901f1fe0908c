import type { ArchiveFile } from './ArchiveFile.ts'
import type { ArchiveRules } from './archiveRules.ts'

export interface SortedArchive {
  notes: ArchiveFile[]
  /** Everything else. */
  files: ArchiveFile[]
}

/** Bytes. The editor can't open longer texts, so they are imported as files. */
const longestNote = 10_000_000

export const isReadable = ({ size }: ArchiveFile) => size <= longestNote

/** Separates the notes of an archive from its other files. */
export function sortArchive(
  files: readonly ArchiveFile[],
  { isNote, isSkipped, fileFolder }: ArchiveRules,
): SortedArchive {
  const paths = new Set(files.map(({ path }) => path))
  const wanted = files.filter((file) => !isSkipped?.(file, paths))
  const isReadableNote = (file: ArchiveFile) =>
    isReadable(file) && !(fileFolder && file.path.startsWith(fileFolder)) && isNote(file, paths)
  return {
    notes: wanted.filter(isReadableNote),
    files: wanted.filter((file) => !isReadableNote(file)),
  }
}
