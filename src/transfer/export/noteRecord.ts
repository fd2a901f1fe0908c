import type { ExportedFile, ExportedNote } from '../../contracts/notes/note.ts'
import type { ArchiveLink } from './noteFiles.ts'

interface Checksum {
  crc32: number
  size: number
}

interface WrittenText {
  links: readonly ArchiveLink[]
  /**
   * The checksum and size of the text as the note has it, if the archive's names of notes and files are written into it, and its
   * checksum `from` with them. Where another note is renamed or deleted, these names change, and an import would else take all
   * notes with them for new ones. Imports by older versions know the note by its text with the names of files, which is `older`.
   */
  unlinked: ({ from: number; older: Checksum } & Checksum) | undefined
}

/** The fields of a note that Markdown can't hold, so that an import can restore them. */
export function noteRecord(note: ExportedNote, files: readonly string[], text: WrittenText): string {
  const { id, formerId, type, title, createdAt, updatedAt, isTop, archived, metadata, references } = note
  return JSON.stringify({
    quenzo: 1,
    id,
    formerId,
    type,
    title,
    createdAt,
    updatedAt,
    isTop,
    archived,
    files,
    ...text,
    references: references.map(({ toNoteId }) => toNoteId),
    metadata,
  })
}

/** What the name in the archive can't say of a file. An import finds the file by its former id and path. */
export const fileRecord = ({ id, path, name, mime, metadata, folder, createdAt }: ExportedFile): string =>
  JSON.stringify({ quenzo: 1, id, path, name, mime, metadata, folder, createdAt })

/** Limit of ZIP comments, in bytes. */
const longestComment = 65_535

export const fitsIntoComment = (record: string) => new TextEncoder().encode(record).length <= longestComment

/** Clamps a date to the range of the ZIP format. */
export const entryTime = (time: Date | string): Date => {
  const [first, last] = [Date.UTC(1980, 0, 2), Date.UTC(2099, 11, 30)]
  const milliseconds = new Date(time).getTime()
  return new Date(Math.min(Math.max(Number.isNaN(milliseconds) ? first : milliseconds, first), last))
}
