import type { Note } from '../../contracts/note.ts'

/** Bytes that fit into the comment of a ZIP entry. */
const longest = 65_535

/** What the text of a note cannot say, so that an import makes the same note of it. Files in their order. */
export function noteRecord(note: Note, files: readonly string[]): string {
  const { id, type, title, createdAt, updatedAt, isTop, archived, metadata, references } = note
  const record = {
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
  }
  const texts = [
    record,
    { ...record, metadata: null },
    { ...record, metadata: null, references: [], files: [] },
  ]
  const [text = ''] = texts
    .map((one) => JSON.stringify(one))
    .filter((json) => new TextEncoder().encode(json).length <= longest)
  return text
}

/** ZIP archives know no other years. */
export const entryTime = (time: Date | string): Date => {
  const [first, last] = [Date.UTC(1980, 0, 2), Date.UTC(2099, 11, 30)]
  const milliseconds = new Date(time).getTime()
  return new Date(Math.min(Math.max(Number.isNaN(milliseconds) ? first : milliseconds, first), last))
}
