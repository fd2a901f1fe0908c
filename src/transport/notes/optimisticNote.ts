import type { z } from 'zod'
import type { Note, NoteAttachment } from '../../contracts/notes/note.ts'
import type { NewNote, noteInputs } from '../../contracts/notes/noteInputs.ts'
import { randomUuid } from '../../platform/randomUuid.ts'

interface WriteOptions {
  /** Shown in place of `content` until the notes are refetched. */
  optimisticContent?: string
  /** The files of a new note. Without them, one that is only a photo would be an empty card until then. */
  optimisticFiles?: NoteAttachment[]
  /** The caller invalidates the lists later. */
  deferInvalidation?: boolean
}

export type CreateNote = NewNote & WriteOptions
export type UpdateNote = z.input<typeof noteInputs.update> & WriteOptions
export type ConvertNote = z.input<typeof noteInputs.convert>

/** A new note as lists show it until the service has responded. */
export function buildOptimisticNote(input: CreateNote): Note {
  const time = new Date().toISOString()
  return {
    id: input.id ?? randomUuid(),
    type: input.type ?? 'QUENZ',
    title: input.title ?? null,
    content: input.optimisticContent ?? input.content,
    version: 1,
    isTop: false,
    archived: false,
    trashed: false,
    tagPaths: input.tagPaths ?? [],
    references: (input.references ?? []).map((toNoteId) => ({ toNoteId })),
    referencedBy: [],
    historyCount: 0,
    commentCount: 0,
    isShare: false,
    shareEncryptedUrl: null,
    shareExpiryDate: null,
    sharePassword: null,
    showOnProfile: false,
    publishedAt: null,
    attachments: input.optimisticFiles ?? [],
    createdAt: time,
    updatedAt: time,
  }
}
