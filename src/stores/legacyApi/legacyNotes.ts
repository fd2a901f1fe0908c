import type { z } from 'zod'
import { type LegacyNote, type NoteType, noteKindOf, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { noteInputs } from '../../contracts/notes/noteInputs.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { purgeNote, trashNote } from '../../transport/notes/noteChanges.ts'
import { emptyTrash, publishNote, restoreVersion, shareNote } from '../../transport/notes/noteMutations.ts'
import { type LegacyNoteChange, saveQuietly, upsertLegacyNote } from './upsertLegacyNote.ts'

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
    mutate: async (change: LegacyNoteChange) => toLegacyNote(await upsertLegacyNote(change)),
  },

  trashMany: {
    mutate: ({ ids = [] }: { ids?: Id[] }) =>
      Promise.all(ids.map((id) => saveQuietly(trashNote, { id: String(id) }))),
  },
  deleteMany: {
    mutate: ({ ids = [], deleteAttachments = false }: { ids?: Id[] } & Removal) =>
      Promise.all(ids.map((id) => saveQuietly(purgeNote, { id: String(id), deleteAttachments }))),
  },
  clearRecycleBin: {
    mutate: ({ deleteAttachments = false }: Removal = {}) => saveQuietly(emptyTrash, { deleteAttachments }),
  },

  getNoteHistory: {
    query: ({ noteId }: { noteId: Id }) => notes.history.query({ id: String(noteId) }),
  },
  restoreNoteVersion: {
    mutate: async ({ noteId, version }: { noteId: Id; version: Id }) =>
      toLegacyNote(await saveQuietly(restoreVersion, { id: String(noteId), version: Number(version) })),
  },

  shareNote: {
    mutate: ({ id, isCancel, password, expireAt, theme, showAuthor, showOnProfile }: LegacyShare) =>
      saveQuietly(shareNote, {
        id: String(id),
        isCancel: Boolean(isCancel),
        password: password || undefined,
        expireAt: expireAt ?? undefined,
        theme: theme || undefined,
        showAuthor,
        showOnProfile,
      }),
  },
  setProfilePublication: {
    async mutate({ id, token, published, confirmPublic }: LegacyPublication) {
      const publication = {
        id: id === undefined ? undefined : String(id),
        token,
        published,
        confirmPublic: confirmPublic || undefined,
      }
      return toLegacyNote(await saveQuietly(publishNote, publication))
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
