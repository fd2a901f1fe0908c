import type { Note } from '../../contracts/notes/note.ts'

/** What the text of a note cannot say, so that an import makes the same note of it. Files in their order. */
export function noteRecord(note: Note, files: readonly string[]): string {
  const { id, type, title, createdAt, updatedAt, isTop, archived, metadata, references } = note
  return JSON.stringify({
    quenzo: 1,
    id,
    type,
    title,
    createdAt,
    updatedAt,
    isTop,
    archived,
    files,
    references: references.map(({ toNoteId }) => toNoteId),
    metadata,
  })
}

/** Bytes that the comment of a ZIP entry can have. */
const longestComment = 65_535

export const fitsIntoComment = (record: string) => new TextEncoder().encode(record).length <= longestComment

/** ZIP archives know no other years. */
export const entryTime = (time: Date | string): Date => {
  const [first, last] = [Date.UTC(1980, 0, 2), Date.UTC(2099, 11, 30)]
  const milliseconds = new Date(time).getTime()
  return new Date(Math.min(Math.max(Number.isNaN(milliseconds) ? first : milliseconds, first), last))
}
