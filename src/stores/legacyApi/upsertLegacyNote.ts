import { type LegacyNote, noteKindOf } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import type { NoteChange } from '../../contracts/notes/noteInputs.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { changeNote, convertNote, updateNote } from '../../transport/notes/noteChanges.ts'
import { createNote } from '../../transport/notes/noteMutations.ts'

/** Without an id a new note, else the changes to one. */
export interface LegacyNoteChange
  extends Omit<SentChange, 'content' | 'archived' | 'trashed'>,
    Partial<Pick<LegacyNote, 'type' | 'isArchived' | 'isRecycle'>> {
  id?: string | number | null
  /** The id of a new note. Sent again after a lost answer, it is there once. */
  serviceId?: string
  content?: string | null
  baseVersion?: number
}

/** The store layer changes no tags, links or files. */
type SentChange = Omit<NoteChange, 'tagPaths' | 'references' | 'attachmentIds'>

/** The members under the service's names. */
const changesOf = (note: LegacyNoteChange) =>
  ({
    content: note.content ?? undefined,
    title: note.title,
    metadata: note.metadata,
    createdAt: note.createdAt,
    updatedAt: note.updatedAt,
    isTop: note.isTop,
    archived: note.isArchived,
    trashed: note.isRecycle,
  }) satisfies Record<keyof SentChange, unknown>

/** `changeNote` for the stores, which report failures themselves. */
export const saveQuietly: typeof changeNote = (change, input) => changeNote(change, input, { quiet: true })

export async function upsertLegacyNote(note: LegacyNoteChange): Promise<Note> {
  const toType = note.type === undefined ? undefined : noteKindOf(note.type)
  if (note.id === undefined || note.id === null) {
    const { serviceId, content, title } = note
    return saveQuietly(createNote, {
      ...(serviceId && { id: serviceId }),
      content: content ?? '',
      type: toType ?? 'QUENZ',
      title: title || undefined,
    })
  }

  const id = String(note.id)
  const changes = changesOf(note)
  let baseVersion = Number.isInteger(note.baseVersion) ? (note.baseVersion ?? 0) : 0
  if (toType) {
    if (Object.values(changes).every((change) => change === undefined)) {
      return saveQuietly(convertNote, { id, toType })
    }
    const stored = await apiClient.note.get.query({ id })
    if (stored.type && stored.type !== toType) {
      // Converting keeps the stored text, so the new one still needs the update below.
      const converted = await saveQuietly(convertNote, { id, toType })
      if (baseVersion === stored.version) baseVersion = converted.version
    }
  }
  return saveQuietly(updateNote, { id, baseVersion, ...changes })
}
