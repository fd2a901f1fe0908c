import { MutationObserver, type QueryClient, type UseMutationOptions } from '@tanstack/react-query'
import { createTRPCOptionsProxy } from '@trpc/tanstack-react-query'
import type { AppRouter } from '../../../service/router.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { translations } from '../../texts/translations.ts'
import type { useApi } from '../api.tsx'
import { apiClient } from '../apiClient.ts'
import { errorCode } from '../errorCode.ts'
import { reloadFileLists } from '../fileLists.ts'
import { unlessGone } from '../isNotFound.ts'
import { againIfLost } from '../lostAnswers.ts'
import type { OptimisticChange } from '../OptimisticChanges.ts'
import { optimistic, optimisticChanges } from '../optimistic.ts'
import { queryClient } from '../queryClient.ts'
import { forgetNotes, mapNoteLists, showSavedNote } from './cachedNoteLists.ts'
import { inTurn, mutateInTurn } from './inTurn.ts'
import { invalidateNotes } from './noteListReload.ts'
import type { ConvertNote, CreateNote, UpdateNote } from './optimisticNote.ts'

// What each change of a note sends, and what the cached lists show meanwhile. Components use the hooks in
// `noteMutations.ts`, all other code calls `changeNote`. Cards need these before the first screen is shown; rarer changes
// stand beside their hooks.

/** The procedures and the cache: those of the providers in hooks, else those of the page. */
export interface NoteService {
  api: ReturnType<typeof useApi>
  client: QueryClient
}

export interface Reporting {
  /** The caller reports a failure itself, or has a reason not to. */
  quiet?: boolean
}

type Change<Answer, Failure, Input, Context> = (
  service: NoteService,
) => UseMutationOptions<Answer, Failure, Input, Context>

/** `changeNote` or `sendChange`. */
export type SaveChange = <Answer, Failure, Input, Context>(
  change: Change<Answer, Failure, Input, Context>,
  input: Input,
) => Promise<Answer | undefined>

/** Changes a note outside of components: `await changeNote(archiveNote, { id })`. */
export function changeNote<Answer, Failure, Input, Context>(
  change: Change<Answer, Failure, Input, Context>,
  input: Input,
  reporting?: Reporting,
): Promise<Answer> {
  const options = change(page)
  const observer = new MutationObserver(queryClient, withReporting(options, reporting))
  // The cache keeps a mutation for as long as it is observed.
  return observer.mutate(input).finally(() => observer.reset())
}

/** Sends one of many changes. Only the caller knows when all are done, and the lists must be refetched. */
export async function sendChange<Answer, Failure, Input, Context>(
  change: Change<Answer, Failure, Input, Context>,
  input: Input,
): Promise<Answer | undefined> {
  return change(page).mutationFn?.(input, { client: queryClient, meta: undefined })
}

const page: NoteService = {
  api: createTRPCOptionsProxy<AppRouter>({ client: apiClient, queryClient }),
  client: queryClient,
}

const { note: notes } = apiClient

export const withReporting = <Options extends Pick<UseMutationOptions, 'meta'>>(
  options: Options,
  { quiet }: Reporting = {},
): Options => ({ ...options, meta: { ...options.meta, isQuiet: quiet } })

export const updateNote = (service: NoteService) => {
  const { api, client } = service
  return {
    ...mutateInTurn(api.note.update.mutationOptions<OptimisticChange>()),
    ...optimistic(client, {
      change: (input: UpdateNote) => optimisticUpdate(client, api, input.id, optimisticValues(input)),
      ...afterWriting(service),
    }),
  }
}

/** Turns a short note into a note, or the other way round. */
export const convertNote = (service: NoteService) => {
  const { api, client } = service
  return {
    ...mutateInTurn(api.note.convert.mutationOptions<OptimisticChange>()),
    ...optimistic(client, {
      change: ({ id, toType: type, title }: ConvertNote) =>
        optimisticUpdate(client, api, id, title === undefined ? { type } : { type, title }),
      onSuccess: (note: Note) => showSavedNote(client, note),
      onSettled: () => void invalidateNotes(client),
    }),
  }
}

/** Moves a note into the archive, or out of it. */
export const archiveNote = (service: NoteService) => ({
  ...mutateInTurn(service.api.note.archive.mutationOptions<OptimisticChange>()),
  ...moving(service),
})

/** Moves a note out of the trash. */
export const restoreNote = (service: NoteService) => ({
  ...mutateInTurn(service.api.note.restore.mutationOptions<OptimisticChange>()),
  ...moving(service),
})

export const trashNote = (service: NoteService) => ({
  ...moving(service),
  mutationFn: ({ id }: { id: string }) => inTurn(id, () => notes.trash.mutate({ id }).catch(unlessGone)),
  meta: { failure: 'operation-failed' },
})

/** Deletes a note for good, with its files if asked. */
export const purgeNote = (service: NoteService) => ({
  ...moving(service),
  async mutationFn(input: { id: string; deleteAttachments?: boolean }) {
    await inTurn(input.id, () => notes.purge.mutate(input).catch(unlessGone)).catch(sayIfRestored)
    return null
  },
  onSuccess(_answer: null, { id }: { id: string }) {
    forgetNotes(service.client, [id])
    reloadFileLists(service.client)
  },
})

interface EditText {
  id: string
  edit: (note: Note) => string
  /** The note is no newer than before. */
  keepsTime?: boolean
}

export const editText = (service: NoteService) => ({
  mutationFn: ({ id, edit, keepsTime }: EditText) =>
    changeCurrent(id, (note) => {
      const content = edit(note)
      return content === note.content
        ? undefined
        : { content, updatedAt: keepsTime ? note.updatedAt : undefined }
    }),
  ...showing(service),
})

/** Changes a note as the service has it by then: the local copy may be stale, and would undo newer changes. */
export const changeCurrent = (
  id: string,
  change: (note: Note) => Omit<UpdateNote, 'id' | 'baseVersion'> | undefined,
) => inTurn(id, () => againIfLost(() => readAndChange(id, change)))

async function readAndChange(...[id, change]: Parameters<typeof changeCurrent>): Promise<Note> {
  const note = await notes.get.query({ id })
  const changes = change(note)
  if (!changes) return note
  return notes.update
    .mutate({ ...changes, id, baseVersion: note.version, onlyIfCurrent: true })
    .catch((error) => {
      // Another device was quicker. Two people who tick off one list would undo each other's ticks.
      if (errorCode(error) === 'CONFLICT') return readAndChange(id, change)
      throw error
    })
}

/** For changes that show only once the service has responded. */
export const showing = (service: NoteService) => ({
  onSuccess: (note: Note) =>
    optimisticChanges(service.client).rebase(() => showSavedNote(service.client, note)),
  onSettled: () => void invalidateNotes(service.client),
})

/** The note leaves all lists at once, and joins those that it belongs to with the response. */
const moving = (service: NoteService) => {
  const { api, client } = service
  return optimistic(client, {
    change: ({ id }: { id: string }) => ({
      queries: [api.note.list.pathFilter()],
      apply: () =>
        mapNoteLists(client, api.note.list.pathKey(), (notes) => notes.filter((note) => note.id !== id)),
    }),
    onSuccess: (note: Note | null) => note && showSavedNote(client, note),
    // A tag goes with its last note.
    onSettled: () => void invalidateNotes(service.client),
  })
}

/** A note that was restored elsewhere is still in the list of a recycle bin that was left open. */
function sayIfRestored(error: unknown): never {
  throw errorCode(error) === 'CONFLICT' ? new Error(translations.t('note-not-in-trash')) : error
}

export const afterWriting = (service: NoteService) => ({
  onSuccess: (note: Note, { optimisticContent }: CreateNote | UpdateNote) =>
    showSavedNote(service.client, { ...note, content: optimisticContent ?? note.content }),
  onSettled({ deferInvalidation, attachmentIds }: CreateNote | UpdateNote) {
    if (!deferInvalidation) void invalidateNotes(service.client)
    if (attachmentIds) reloadFileLists(service.client)
  },
})

/** What an update shows at once. The rest, such as tags and files, comes with the response. */
function optimisticValues(input: UpdateNote): Partial<Note> {
  const values: Partial<Note> = {}
  // A pinned note is as old as before.
  if (input.isTop === undefined) values.updatedAt = new Date().toISOString()
  if (input.content !== undefined) values.content = input.optimisticContent ?? input.content
  if (input.title !== undefined) values.title = input.title
  if (input.isTop !== undefined) values.isTop = input.isTop
  if (input.archived !== undefined) values.archived = input.archived
  if (input.trashed !== undefined) values.trashed = input.trashed
  return values
}

/** Changes a note wherever it is cached. One that moves into the archive or the trash, or back, leaves all lists. */
const optimisticUpdate = (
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
