import { type NoteType, noteKindOf } from '../../contracts/legacyNote.ts'
import type { Note } from '../../contracts/note.ts'
import { serviceApi } from '../serviceApi.ts'

/** A note as the store layer saves it: without an id a new one, else only what changes. */
export interface LegacyNoteChange {
  id?: string | number | null
  type?: NoteType
  content?: string | null
  title?: string | null
  metadata?: unknown
  createdAt?: Date
  updatedAt?: Date
  isTop?: boolean
  isArchived?: boolean
  isRecycle?: boolean
  baseVersion?: number
}

/** The members in the service's words. */
const changesOf = (note: LegacyNoteChange) => ({
  content: note.content ?? undefined,
  title: note.title,
  metadata: note.metadata,
  createdAt: note.createdAt,
  updatedAt: note.updatedAt,
  isTop: note.isTop,
  archived: note.isArchived,
  trashed: note.isRecycle,
})

export async function upsertLegacyNote(note: LegacyNoteChange): Promise<Note> {
  const { note: notes } = serviceApi
  const toType = note.type === undefined ? undefined : noteKindOf(note.type)
  if (note.id === undefined || note.id === null) {
    const { content, title } = note
    return notes.create.mutate({ content: content ?? '', type: toType ?? 'QUENZ', title: title || undefined })
  }

  const id = String(note.id)
  const changes = changesOf(note)
  let baseVersion = Number.isInteger(note.baseVersion) ? (note.baseVersion ?? 0) : 0
  if (toType) {
    if (Object.values(changes).every((change) => change === undefined)) {
      return notes.convert.mutate({ id, toType })
    }
    const stored = await notes.get.query({ id })
    if (stored.type && stored.type !== toType) {
      // The conversion keeps the stored text: without the update that follows, the new one would be lost.
      const converted = await notes.convert.mutate({ id, toType })
      if (baseVersion === stored.version) baseVersion = converted.version
    }
  }
  return notes.update.mutate({ id, baseVersion, ...changes })
}
