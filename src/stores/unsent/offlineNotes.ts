import { noteKindOf } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { whenComposed } from '../../platform/whenComposed.ts'
import { withLock } from '../../platform/withLock.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { showSavedNote } from '../../transport/notes/cachedNoteLists.ts'
import { afterChanges } from '../../transport/notes/inTurn.ts'
import { invalidateNotes } from '../../transport/notes/noteListReload.ts'
import { queryClient } from '../../transport/queryClient.ts'
import { toServiceTime } from '../../transport/serviceTime.ts'
import { authClient } from '../../transport/session/auth.ts'
import { owned, ownsDevice, pageUser } from '../../transport/session/deviceOwner.ts'
import { withReason } from '../../transport/withReason.ts'
import { RootStore } from '../RootStore.ts'
import { online } from '../state/online.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { noteDrafts } from './noteDrafts.ts'
import { type ComposedNote, type OfflineNote, toOfflineNote } from './offlineNote.ts'
import { joinArrived, returnedNotes, type Sent, trashArrived } from './returnedNotes.ts'
import type { NoteToSave } from './saveOrQueueNote.ts'
import { sentNotes } from './sentNotes.ts'

/** Milliseconds until failed uploads are repeated: many networks answer only some time after the device has joined them. */
const retryDelay = 30_000

/**
 * Milliseconds for which other tabs may upload the notes alone. Then one of them may be asleep. Sent by two, a note is there once,
 * since it has its id from the start.
 */
const patience = 60_000

/** Notes that were created offline, stored on the device until they are uploaded. */
export function createOfflineNotes() {
  const storage = new StorageListState<OfflineNote>({
    ...owned('offlineNotes'),
    example: { id: 0, content: '', attachments: [], references: [], tags: [] },
  })
  /** Deleted before they were uploaded. The service may have them: the answer can be lost, or still to come. */
  const discarded = new StorageListState<Sent>({
    ...owned('discardedNotes'),
    example: { id: '', content: '' },
  })
  function remove(id: number) {
    storage.removeByFind((note) => note.id === id)
    // There may have been room for one copy only.
    noteDrafts.flushContentDrafts()
  }
  let retryTimer: ReturnType<typeof setTimeout> | undefined

  // The lists of this window must not go on showing what another one has uploaded or deleted.
  window.addEventListener('storage', ({ key }) => {
    if (!key?.startsWith('offlineNotes') || !pageUser.get()) return
    const waited = waitingIds()
    storage.refresh()
    showArrived(waited)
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
      storage.save(storage.list.map((other) => (other.id === id ? { ...other, wasSent: true } : other)))
      // What was ticked meanwhile goes with the next attempt.
      const isSame = (other: OfflineNote) => other.id === id && other.content === note.content
      await uploadOfflineNote(note).then(
        () => storage.removeByFind(isSame),
        async (error) => {
          logError(error)
          if (!isRefused(error)) return
          await whenComposed()
          const refused = storage.list.find((other) => other.id === id)
          if (!refused) return
          takeBack(refused)
          RootStore.Get(ToastPlugin).error(withReason(translations.t('note-not-sent'), error))
        },
      )
    }
    discarded.refresh()
    for (const note of discarded.list) {
      if (!online.value || !ownsDevice()) break
      await trashArrived(note)
        .then(() => discarded.removeByFind(({ id }) => id === note.id))
        .catch(logError)
    }
    if (hasWork()) retryLater()
  }

  function retryLater() {
    retryTimer = setTimeout(() => void syncOfflineNotes(), retryDelay)
  }

  const waitingIds = () => [...storage.list, ...discarded.list].map(({ id }) => id)
  const hasWork = () => waitingIds().length > 0

  async function syncOfflineNotes() {
    clearTimeout(retryTimer)
    discarded.refresh()
    if (!online.value || !hasWork()) return
    const waited = waitingIds()
    await withLock('quenzo-offline-notes', uploadAll, patience).catch((error) => {
      logError(error)
      retryLater()
    })
    showArrived(waited)
  }

  /** Another tab may have uploaded some of the notes that waited. Here, they would be in no list. */
  function showArrived(waited: readonly (string | number)[]) {
    const left = new Set(waitingIds())
    if (waited.every((id) => left.has(id))) return
    void invalidateNotes()
    reloadFileLists()
  }

  function saveOfflineNote(note: OfflineNote) {
    storage.push(note)
    if (!storage.dirty) return
    // The storage is full. The text is still in the composer, and must not be reported as saved.
    remove(note.id)
    throw new Error(translations.t('operation-failed'))
  }

  /** Puts a note back into the composer, which sends it to the same place as before. */
  function takeBack({ id, serviceId, attempts = [], content, type, attachments, references }: OfflineNote) {
    sentNotes.returnToComposer({
      content,
      type,
      attachments,
      references: references.map(({ toNoteId }) => toNoteId),
    })
    if (serviceId) returnedNotes.add({ id: serviceId, content, attachments })
    for (const attempt of attempts) returnedNotes.add(attempt)
    remove(id)
  }

  return {
    offlineNoteStorage: storage,
    saveOfflineNote,
    removeOfflineNote: remove,
    syncOfflineNotes,
    takeBackOfflineNote: takeBack,

    /** Deletes a note that waits for a connection, and what may have arrived of it. */
    discardOfflineNote({ id, serviceId, content, attachments, attempts }: OfflineNote) {
      if (serviceId) discarded.push({ id: serviceId, content, attachments, attempts })
      remove(id)
      void syncOfflineNotes()
    },

    /** Keeps a new note until there is a connection. One that was sent before keeps its id. */
    queueOfflineNote(
      note: NoteToSave,
      composed: ComposedNote = { serviceId: note.serviceId ?? randomUuid() },
    ): OfflineNote {
      // The id is a timestamp, which must be unique even if several notes are saved at once.
      const last = storage.list.at(-1)?.id ?? 0
      const queued = { ...toOfflineNote(note, Math.max(Date.now(), last + 1)), ...composed }
      saveOfflineNote(queued)
      return queued
    },
  }
}

/** Whether the service would refuse a note each time, such as one that is too long. */
const isRefused = (error: unknown) => ['BAD_REQUEST', 'PAYLOAD_TOO_LARGE'].includes(errorCode(error) ?? '')

/**
 * Takes two requests, and the page may be closed during either. Repeated, both lead to the same note: the service knows it
 * by its id.
 */
async function uploadOfflineNote(queued: OfflineNote): Promise<void> {
  const { serviceId: id = '', attempts, ...note } = queued
  const { content, createdAt, updatedAt, isTop, isArchived: archived, isRecycle: trashed, metadata } = note
  const written = {
    content,
    references: note.references.map(({ toNoteId }) => toNoteId),
    attachmentIds: note.attachments.flatMap(({ attachmentId }) => attachmentId ?? []),
  }
  const { update, create } = apiClient.note
  const save = (arrived?: Note) =>
    afterChanges(arrived?.id ?? id, async () => {
      if (arrived) {
        const { version: baseVersion } = arrived
        return update.mutate({ id: arrived.id, baseVersion, onlyIfCurrent: true, ...written })
      }
      const created = await create.mutate({ id, type: kind, ...written })
      // It had arrived before. What people have done with it since, such as deleting it, must stay.
      if (created.version > 1) return created
      // Other devices may have it by now, and have pinned it: only what differs from a new note is sent.
      const marks = {
        isTop: isTop || undefined,
        archived: archived || undefined,
        trashed: trashed || undefined,
      }
      // Its answer has told whether the device's clock is right.
      const times = { createdAt: toServiceTime(createdAt), updatedAt: toServiceTime(updatedAt) }
      return update.mutate({ id: created.id, baseVersion: created.version, ...times, ...marks, metadata })
    })
  const kind = noteKindOf(note.type)
  const saved = await joinArrived({ id, content, attachments: note.attachments, attempts, kind }, save)
  // It was deleted before the words were sent again.
  if (saved.trashed && attempts?.length) {
    return uploadOfflineNote({ ...queued, serviceId: randomUuid(), attempts: [] })
  }
  showSavedNote(queryClient, saved)
}
