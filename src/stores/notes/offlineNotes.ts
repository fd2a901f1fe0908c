import { noteKindOf } from '../../contracts/notes/legacyNote.ts'
import type { NewNote, NoteChange } from '../../contracts/notes/noteInputs.ts'
import { withLock } from '../../platform/withLock.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { event } from '../../transport/event.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { invalidateNoteQueries } from '../../transport/queryClient.ts'
import { authClient } from '../../transport/session/auth.ts'
import { owned, ownsDevice, pageUser } from '../../transport/session/deviceOwner.ts'
import { online } from '../state/online.ts'
import { StorageListState } from '../state/StorageListState.ts'
import { findSentNote } from './findSentNote.ts'
import type { OfflineNote, UploadProgress } from './offlineNote.ts'

/** Notes that were created offline, stored on the device until they are uploaded. `onSynced` runs after every attempt. */
export function createOfflineNotes(onSynced: () => void) {
  const storage = new StorageListState<OfflineNote>(owned('offlineNotes'))
  const remove = (id: number) => storage.removeByFind((note) => note.id === id)

  const logError = (error: unknown) => console.error('Failed to sync offline note:', error)

  async function upload(note: OfflineNote) {
    await uploadOfflineNote(note, (progress) =>
      storage.save(storage.list.map((other) => (other.id === note.id ? { ...other, ...progress } : other))),
    )
    remove(note.id)
  }

  async function uploadAll() {
    // Another user may be signing in, while the device still names this one as its owner.
    const { data: session } = await authClient.getSession()
    if (session?.user.id !== pageUser.get()) return
    // Another tab may have uploaded some of them while this one waited for the lock.
    if (!storage.dirty) storage.load()
    for (const note of storage.list) {
      // Connection and user may change between two uploads.
      if (online.value && ownsDevice()) await upload(note).catch(logError)
    }
    invalidateNoteQueries()
    reloadFileLists()
    event.emit('tags:refresh')
    onSynced()
  }

  return {
    offlineNoteStorage: storage,
    saveOfflineNote(note: OfflineNote) {
      storage.push(note)
      if (!storage.dirty) return
      // The storage is full. The text is still in the composer, and must not be reported as saved.
      remove(note.id)
      throw new Error(translations.t('operation-failed'))
    },
    removeOfflineNote: remove,
    async syncOfflineNotes() {
      if (!online.value || storage.list.length === 0) return
      await withLock('quenzo-offline-notes', uploadAll).catch(logError)
    },
  }
}

type SaveProgress = (progress: UploadProgress) => void

/** Creates the note unless an earlier attempt has done so. Returns its id. */
async function createOnce(note: OfflineNote, saveProgress: SaveProgress): Promise<string> {
  const { content, type, references, attachments, firstTriedAt } = note
  const existing =
    firstTriedAt === undefined ? undefined : await findSentNote({ ...note, sentAt: firstTriedAt })
  if (existing) return existing.id
  saveProgress({ firstTriedAt: firstTriedAt ?? Date.now() })
  const { id } = await apiClient.note.create.mutate({
    content,
    type: noteKindOf(type),
    references: references.map(({ toNoteId }) => toNoteId),
    attachmentIds: attachments.flatMap(({ attachmentId }) => attachmentId ?? []),
  })
  return id
}

/**
 * Uploading takes two requests, and the page may be closed during either: saving the progress keeps the next attempt
 * from creating the note twice.
 */
async function uploadOfflineNote(note: OfflineNote, saveProgress: SaveProgress) {
  const serviceId = note.serviceId ?? (await createOnce(note, saveProgress))
  saveProgress({ serviceId })
  const rest = {
    createdAt: new Date(note.createdAt),
    updatedAt: new Date(note.updatedAt),
    isTop: note.isTop,
    archived: note.isArchived,
    trashed: note.isRecycle,
    metadata: note.metadata,
  } satisfies Record<Exclude<keyof NoteChange, keyof NewNote>, unknown>
  await apiClient.note.update.mutate({ id: serviceId, baseVersion: 0, ...rest })
}
