import type { z } from 'zod'
import { type LegacyNote, type NoteType, noteKindOf, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import type { noteInputs } from '../../contracts/notes/noteInputs.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { forgetNote, showSavedNote } from '../../transport/notes/cachedNoteLists.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import { invalidateNoteQueries, queryClient } from '../../transport/queryClient.ts'
import { type LegacyNoteChange, upsertLegacyNote } from './upsertLegacyNote.ts'

interface LegacyListFilter {
  /** -1 for any. */
  type?: NoteType | -1
  isShare?: boolean | null
  isArchived?: boolean | null
  isRecycle?: boolean | null
  size?: number
  /** Ignored: searching has its own procedures. */
  searchText?: string
}

/** Without a cursor, so that every call returns the first page. */
export const toLegacyListInput = ({ type, isShare, isArchived, isRecycle, size }: LegacyListFilter) => ({
  type: type === undefined || type === -1 ? undefined : noteKindOf(type),
  isShare: isShare ?? undefined,
  archived: isArchived || undefined,
  trashed: isRecycle || undefined,
  limit: size ?? 20,
})

type Id = string | number

interface Removal {
  deleteAttachments?: boolean
}

export interface LegacyShare {
  id: Id
  isCancel?: boolean
  password?: string
  expireAt?: Date | null
  theme?: z.input<typeof noteInputs.shareNote>['theme'] | ''
  showAuthor?: boolean
  showOnProfile?: boolean
}

export interface LegacyPublication {
  id?: Id
  /** Identifies a shared note instead of `id`. */
  token?: string
  published: boolean
  confirmPublic?: boolean
}

const { note: notes } = apiClient

/** Invalidates the cached queries after a successful change. */
async function invalidateAfter<Answer>(change: Promise<Answer>) {
  const answer = await change
  invalidateNoteQueries()
  return answer
}

/** The files of deleted notes go too, or lose their note. */
async function invalidateAfterRemoval(removal: Promise<unknown>) {
  const answer = await invalidateAfter(removal)
  reloadFileLists()
  return answer
}

/** Updates the note in the cached lists: invalidating them only refetches their first pages. */
function updateCachedLists(note: Note) {
  optimisticChanges(queryClient).rebase(() => showSavedNote(queryClient, note))
  return note
}

async function purge(id: string, deleteAttachments: boolean) {
  const answer = await notes.purge.mutate({ id, deleteAttachments })
  optimisticChanges(queryClient).rebase(() => forgetNote(queryClient, id))
  return answer
}

export const legacyNotes = {
  list: {
    async mutate(filter: LegacyListFilter) {
      const { items } = await notes.list.query(toLegacyListInput(filter))
      return items.map((note) => toLegacyNote(note))
    },
  },
  detail: {
    mutate: async ({ id }: { id: Id }) => toLegacyNote(await notes.get.query({ id: String(id) })),
  },
  listByIds: {
    async mutate({ ids }: { ids: Id[] }) {
      const found = await notes.listByIds.query({ ids: ids.map(String) })
      return found.map((note) => toLegacyNote(note))
    },
  },
  upsert: {
    async mutate(change: LegacyNoteChange) {
      return toLegacyNote(await invalidateAfter(upsertLegacyNote(change).then(updateCachedLists)))
    },
  },

  trashMany: {
    mutate: ({ ids = [] }: { ids?: Id[] }) =>
      invalidateAfter(
        Promise.all(ids.map((id) => notes.trash.mutate({ id: String(id) }).then(updateCachedLists))),
      ),
  },
  deleteMany: {
    mutate({ ids = [], deleteAttachments = false }: { ids?: Id[] } & Removal) {
      const purges = ids.map((id) => purge(String(id), deleteAttachments))
      return invalidateAfterRemoval(Promise.all(purges))
    },
  },
  clearRecycleBin: {
    mutate: ({ deleteAttachments = false }: Removal = {}) =>
      invalidateAfterRemoval(notes.emptyTrash.mutate({ deleteAttachments })),
  },

  getNoteHistory: {
    query: ({ noteId }: { noteId: Id }) => notes.history.query({ id: String(noteId) }),
  },
  restoreNoteVersion: {
    async mutate({ noteId, version }: { noteId: Id; version: Id }) {
      const restored = notes.restoreVersion.mutate({ id: String(noteId), version: Number(version) })
      return toLegacyNote(await invalidateAfter(restored.then(updateCachedLists)))
    },
  },

  shareNote: {
    mutate: ({ id, isCancel, password, expireAt, theme, showAuthor, showOnProfile }: LegacyShare) =>
      invalidateAfter(
        notes.shareNote
          .mutate({
            id: String(id),
            isCancel: Boolean(isCancel),
            password: password || undefined,
            expireAt: expireAt ?? undefined,
            theme: theme || undefined,
            showAuthor,
            showOnProfile,
          })
          .then(updateCachedLists),
      ),
  },
  setProfilePublication: {
    async mutate({ id, token, published, confirmPublic }: LegacyPublication) {
      const change = notes.setProfilePublication.mutate({
        id: id === undefined ? undefined : String(id),
        token,
        published,
        confirmPublic: confirmPublic || undefined,
      })
      return toLegacyNote(await invalidateAfter(change.then(updateCachedLists)))
    },
  },
  publicDetail: {
    async mutate({ shareEncryptedUrl, password }: { shareEncryptedUrl: string; password?: string }) {
      const answer = await notes.publicDetail.mutate({ shareEncryptedUrl, password: password || undefined })
      return { ...answer, data: answer.data ?? null }
    },
  },

  /** Always fails: the order of attachments can only be saved with the note. */
  updateAttachmentsOrder: {
    mutate: async (_order: { attachments: { name: string; sortOrder: number }[] }) => {
      throw new Error('The service stores no order of files without their note')
    },
  },

  dailyReviewNoteList: { query: async (): Promise<LegacyNote[]> => [] },
  randomNoteList: { query: async (_range?: { limit: number }): Promise<LegacyNote[]> => [] },
}
