import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { NoteVersion } from '../../contracts/notes/note.ts'

export interface ShownVersion extends NoteVersion {
  /** The live note. */
  isCurrent?: boolean
}

export const currentVersion = (note: LegacyNote): ShownVersion => ({
  version: note.version,
  type: note.type === NoteType.NOTE ? 'NOTE' : 'QUENZ',
  title: note.title ?? null,
  content: note.content,
  tagPaths: note.tagPaths,
  references: note.references.map(({ toNoteId }) => toNoteId),
  attachments: note.attachments.map(({ id, name, path, type, size }) => ({
    id,
    name,
    path,
    mime: type,
    size,
  })),
  createdAt: note.updatedAt ?? note.createdAt,
  isCurrent: true,
})

/** What a version changed in the one before it. The oldest one changed everything. */
export function changesOf(version: ShownVersion, older: ShownVersion | undefined) {
  return {
    content: !older || older.content !== version.content,
    title: older !== undefined && older.title !== version.title,
  }
}
