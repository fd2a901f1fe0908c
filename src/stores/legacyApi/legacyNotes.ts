import type { z } from 'zod'
import type { noteInputs } from '../../contracts/inputs/noteInputs.ts'
import { type LegacyNote, type NoteType, noteKindOf, toLegacyNote } from '../../contracts/legacyNote.ts'
import type { Note } from '../../contracts/note.ts'
import { forgetNote, showSavedNote } from '../../transport/notes/showSavedNote.ts'
import { optimisticChanges } from '../../transport/optimistic.ts'
import {
  invalidateAttachmentQueries,
  invalidateNoteQueries,
  queryClient,
} from '../../transport/queryClient.ts'
import { hostedMutation, serviceApi } from '../serviceApi.ts'
import { type LegacyNoteChange, upsertLegacyNote } from './upsertLegacyNote.ts'

/** What the store layer asks of a list of notes. */
interface LegacyListFilter {
  /** -1 for any. */
  type?: NoteType | -1
  isShare?: boolean | null
  isArchived?: boolean | null
  isRecycle?: boolean | null
  size?: number
  /** No service reads it there: searching has procedures of its own. */
  searchText?: string
}

/** Without a cursor: every call answers the first page of its list. */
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
  /** Of a shared note, instead of its id. */
  token?: string
  published: boolean
  confirmPublic?: boolean
}

const { note: notes } = serviceApi

const shareNote = hostedMutation<z.input<typeof noteInputs.shareNote>>('note.shareNote')
const publish = hostedMutation<z.input<typeof noteInputs.setProfilePublication>, Note>(
  'note.setProfilePublication',
)
const publicDetail = hostedMutation<z.input<typeof noteInputs.publicDetail>, { data?: unknown }>(
  'note.publicDetail',
)

/** Shown notes load again once the change has succeeded. */
async function changing<Answer>(change: Promise<Answer>, { deleteAttachments = false }: Removal = {}) {
  const answer = await change
  invalidateNoteQueries()
  if (deleteAttachments) invalidateAttachmentQueries()
  return answer
}

/** Only the first pages of a list load again: behind them, a change shows by the service's answer alone. */
function shown(note: Note) {
  optimisticChanges(queryClient).show(() => showSavedNote(queryClient, note))
  return note
}

async function purge(id: string, deleteAttachments: boolean) {
  const answer = await notes.purge.mutate({ id, deleteAttachments })
  optimisticChanges(queryClient).show(() => forgetNote(queryClient, id))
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
      return toLegacyNote(await changing(upsertLegacyNote(change).then(shown)))
    },
  },

  trashMany: {
    mutate: ({ ids = [] }: { ids?: Id[] }) =>
      changing(Promise.all(ids.map((id) => notes.trash.mutate({ id: String(id) }).then(shown)))),
  },
  deleteMany: {
    mutate({ ids = [], deleteAttachments = false }: { ids?: Id[] } & Removal) {
      const purges = ids.map((id) => purge(String(id), deleteAttachments))
      return changing(Promise.all(purges), { deleteAttachments })
    },
  },
  clearRecycleBin: {
    mutate: ({ deleteAttachments = false }: Removal = {}) =>
      changing(notes.emptyTrash.mutate({ deleteAttachments }), { deleteAttachments }),
  },

  getNoteHistory: {
    query: ({ noteId }: { noteId: Id }) => notes.history.query({ id: String(noteId) }),
  },
  restoreNoteVersion: {
    async mutate({ noteId, version }: { noteId: Id; version: Id }) {
      const restored = notes.restoreVersion.mutate({ id: String(noteId), version: Number(version) })
      return toLegacyNote(await changing(restored.then(shown)))
    },
  },

  shareNote: {
    mutate: ({ id, isCancel, password, expireAt, theme, showAuthor, showOnProfile }: LegacyShare) =>
      changing(
        shareNote.mutate({
          id: String(id),
          isCancel: Boolean(isCancel),
          password: password || undefined,
          expireAt: expireAt ?? undefined,
          theme: theme || undefined,
          showAuthor,
          showOnProfile,
        }),
      ),
  },
  setProfilePublication: {
    async mutate({ id, token, published, confirmPublic }: LegacyPublication) {
      const change = publish.mutate({
        id: id === undefined ? undefined : String(id),
        token,
        published,
        confirmPublic: confirmPublic || undefined,
      })
      return toLegacyNote(await changing(change))
    },
  },
  publicDetail: {
    async mutate({ shareEncryptedUrl, password }: { shareEncryptedUrl: string; password?: string }) {
      const answer = await publicDetail.mutate({ shareEncryptedUrl, password: password || undefined })
      return { ...answer, data: answer.data ?? null }
    },
  },

  /** Fails without a request: the order of a note's files is stored with the note alone. */
  updateAttachmentsOrder: {
    mutate: async (_order: { attachments: { name: string; sortOrder: number }[] }) => {
      throw new Error('The service stores no order of files without their note')
    },
  },

  dailyReviewNoteList: { query: async (): Promise<LegacyNote[]> => [] },
  randomNoteList: { query: async (_range?: { limit: number }): Promise<LegacyNote[]> => [] },
}
