import { noteKindOf } from '../../contracts/notes/legacyNote.ts'
import type { NewNote, NoteChange } from '../../contracts/notes/noteInputs.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { withLock } from '../../platform/withLock.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { showSavedNote } from '../../transport/notes/cachedNoteLists.ts'
import { invalidateNoteQueries, queryClient } from '../../transport/queryClient.ts'
import { authClient } from '../../transport/session/auth.ts'
import { owned, ownsDevice, pageUser } from '../../transport/session/deviceOwner.ts'
import { online } from '../state/online.ts'
import { StorageListState } from '../state/StorageListState.ts'
import type { NoteToSave } from './NoteToSave.ts'
import { type ComposedNote, type OfflineNote, toOfflineNote } from './offlineNote.ts'
import { findArrived } from './returnedNotes.ts'

/** Milliseconds until failed uploads are repeated: many networks answer only some time after the device has joined them. */
const retryDelay = 30_000

/** Notes that were created offline, stored on the device until they are uploaded. `onSynced` runs after every attempt. */
export function createOfflineNotes(onSynced: () => void) {
  const storage = new StorageListState<OfflineNote>(owned('offlineNotes'))
  const remove = (id: number) => storage.removeByFind((note) => note.id === id)
  let retryTimer: ReturnType<typeof setTimeout> | undefined

  // The lists of this window must not go on showing what another one has uploaded or deleted.
  window.addEventListener('storage', ({ key }) => {
    if (key?.startsWith('offlineNotes') && pageUser.get()) storage.refresh()
  })

  const logError = (error: unknown) => console.error('Failed to sync offline note:', error)

  async function uploadAll() {
    // Another user may be signing in, while the device still names this one as its owner.
    const { data: session, error } = await authClient.getSession()
    if (error) return retryLater()
    if (session?.user.id !== pageUser.get()) return
    // Another tab may have uploaded some of them while this one waited for the lock.
    if (!storage.dirty) storage.load()
    // Older clients gave them no id of their own. It must be stored before the first attempt.
    if (storage.list.some(({ serviceId }) => !serviceId)) {
      storage.save(storage.list.map((note) => ({ ...note, serviceId: note.serviceId ?? randomUuid() })))
    }
    for (const { id } of storage.list) {
      // Meanwhile, people may have taken it back into the composer.
      const note = storage.list.find((other) => other.id === id)
      // Connection and user may change between two uploads.
      if (!note || !online.value || !ownsDevice()) continue
      await uploadOfflineNote(note).then(() => remove(id), logError)
    }
    invalidateNoteQueries()
    reloadFileLists()
    event.emit('tags:refresh')
    onSynced()
    if (storage.list.length > 0) retryLater()
  }

  function retryLater() {
    retryTimer = setTimeout(() => void syncOfflineNotes(), retryDelay)
  }

  async function syncOfflineNotes() {
    clearTimeout(retryTimer)
    if (!online.value || storage.list.length === 0) return
    await withLock('quenzo-offline-notes', uploadAll).catch(logError)
  }

  function saveOfflineNote(note: OfflineNote) {
    storage.push(note)
    if (!storage.dirty) return
    // The storage is full. The text is still in the composer, and must not be reported as saved.
    remove(note.id)
    throw new Error(translations.t('operation-failed'))
  }

  return {
    offlineNoteStorage: storage,
    saveOfflineNote,
    removeOfflineNote: remove,
    syncOfflineNotes,

    /** Keeps a new note until there is a connection. One that was sent before keeps its id. */
    queueOfflineNote(note: NoteToSave, composed: ComposedNote = { serviceId: randomUuid() }): OfflineNote {
      // The id is a timestamp, which must be unique even if several notes are saved at once.
      const last = storage.list.at(-1)?.id ?? 0
      const queued = { ...toOfflineNote(note, Math.max(Date.now(), last + 1)), ...composed }
      saveOfflineNote(queued)
      return queued
    },
  }
}

/**
 * Takes two requests, and the page may be closed during either. Repeated, both lead to the same note: the service knows it
 * by its id.
 */
async function uploadOfflineNote({ serviceId, attempts = [], ...note }: OfflineNote) {
  const written = {
    content: note.content,
    references: note.references.map(({ toNoteId }) => toNoteId),
    attachmentIds: note.attachments.flatMap(({ attachmentId }) => attachmentId ?? []),
  }
  const rest = {
    createdAt: new Date(note.createdAt),
    updatedAt: new Date(note.updatedAt),
    isTop: note.isTop,
    archived: note.isArchived,
    trashed: note.isRecycle,
    metadata: note.metadata,
  } satisfies Record<Exclude<keyof NoteChange, keyof NewNote>, unknown>
  const arrived = await findArrived(attempts, note.content)
  const { id } =
    arrived ??
    (await apiClient.note.create.mutate({ id: serviceId, type: noteKindOf(note.type), ...written }))
  const change = { id, baseVersion: 0, ...rest, ...(arrived && written) }
  showSavedNote(queryClient, await apiClient.note.update.mutate(change))
}
