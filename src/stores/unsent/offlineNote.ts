import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { DraftAttachment } from './noteDrafts.ts'
import type { Attempt } from './returnedNotes.ts'
import type { NoteToSave } from './saveOrQueueNote.ts'

/** What its composer knows of a new note. */
export interface ComposedNote {
  /** Its id in the service, which may have it already. Older clients stored none. */
  serviceId?: string
  /** What may have arrived, though no answer came. */
  attempts?: Attempt[]
  /** Whether the service may have this text, though no answer came. Unknown if an older client has stored it. */
  wasSent?: boolean
  /** By which the lists of tags find it. */
  tagPaths?: string[]
}

type StoredMember = Exclude<
  keyof NoteToSave,
  'id' | 'serviceId' | 'attachments' | 'baseVersion' | 'showToast'
>

/** A note that only this device has so far, in the form of those in the lists. */
export interface OfflineNote extends ComposedNote, Pick<LegacyNote, StoredMember | 'tags'> {
  /** When it was written, in milliseconds since 1970. */
  id: number
  attachments: DraftAttachment[]
  isOffline: true
  pendingSync: true
}

export function toOfflineNote(note: NoteToSave, id: number): OfflineNote {
  const time = new Date(note.createdAt ?? id).toISOString()
  return {
    id,
    content: note.content ?? '',
    type: note.type ?? NoteType.QUENZO,
    isArchived: Boolean(note.isArchived),
    isRecycle: Boolean(note.isRecycle),
    isTop: Boolean(note.isTop),
    isShare: Boolean(note.isShare),
    attachments: note.attachments ?? [],
    references: (note.references ?? []).map((toNoteId) => ({ toNoteId })),
    createdAt: time,
    updatedAt: time,
    isOffline: true,
    pendingSync: true,
    wasSent: false,
    tags: [],
    metadata: note.metadata ?? {},
  }
}
