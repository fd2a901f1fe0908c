import type { QueryClient } from '@tanstack/react-query'
import type { z } from 'zod'
import type { Note } from '../../contracts/notes/note.ts'
import type { NewNote, noteInputs } from '../../contracts/notes/noteInputs.ts'
import type { useApi } from '../api.tsx'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { mapNoteLists } from './cachedNoteLists.ts'

interface WriteOptions {
  /** Shown in place of `content` until the notes are refetched. */
  optimisticContent?: string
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
    id: `optimistic-${time}-${Math.random().toString(36).slice(2)}`,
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
    attachments: [],
    createdAt: time,
    updatedAt: time,
  }
}

/** What an update shows at once. The rest, such as tags and files, comes with the response. */
export function optimisticValues(input: UpdateNote): Partial<Note> {
  const values: Partial<Note> = { updatedAt: new Date().toISOString() }
  if (input.content !== undefined) values.content = input.optimisticContent ?? input.content
  if (input.title !== undefined) values.title = input.title
  if (input.isTop !== undefined) values.isTop = input.isTop
  if (input.archived !== undefined) values.archived = input.archived
  if (input.trashed !== undefined) values.trashed = input.trashed
  return values
}

/** Changes a note wherever it is cached. One that moves into the archive or the trash, or back, leaves all lists. */
export const optimisticUpdate = (
  client: QueryClient,
  api: ReturnType<typeof useApi>,
  id: string,
  values: Partial<Note>,
): OptimisticChange => ({
  queries: [api.note.get.queryFilter({ id }), api.note.list.pathFilter()],
  apply() {
    client.setQueryData(api.note.get.queryKey({ id }), (note) => note && { ...note, ...values })
    mapNoteLists(client, api.note.list.pathKey(), (notes) =>
      (values.trashed ?? values.archived) !== undefined
        ? notes.filter((note) => note.id !== id)
        : notes.map((note) => (note.id === id ? { ...note, ...values } : note)),
    )
  },
})
