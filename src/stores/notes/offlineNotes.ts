import { noteKindOf } from '../../contracts/legacyNote.ts'
import { runInTurn } from '../../platform/runInTurn.ts'
import { translations } from '../../texts/translations.ts'
import { authClient } from '../../transport/auth.ts'
import { owned, ownsDevice, pageUser } from '../../transport/deviceOwner.ts'
import { event } from '../../transport/event.ts'
import { invalidateNoteQueries } from '../../transport/queryClient.ts'
import { online } from '../online.ts'
import { StorageListState } from '../StorageListState.ts'
import { serviceApi } from '../serviceApi.ts'
import { arrivedNote } from './arrivedNote.ts'
import type { OfflineNote, UploadProgress } from './offlineNote.ts'

/** The notes that wait on the device for the service. `uploaded` hears of every attempt to send them. */
export function offlineNotes(uploaded: () => void) {
  const storage = new StorageListState<OfflineNote>(owned('offlineNotes'))
  const remove = (id: number) => storage.removeByFind((note) => note.id === id)

  const report = (error: unknown) => console.error('Failed to sync offline note:', error)

  async function upload(note: OfflineNote) {
    await uploadOfflineNote(note, (progress) =>
      storage.save(storage.list.map((other) => (other.id === note.id ? { ...other, ...progress } : other))),
    )
    remove(note.id)
  }

  async function uploadAll() {
    // Someone else may just be signing in, whose page has not taken over the device yet.
    const { data: session } = await authClient.getSession()
    if (session?.user.id !== pageUser.get()) return
    // Another page may have sent some of them while this one waited for its turn.
    if (!storage.dirty) storage.load()
    for (const note of storage.list) {
      // The connection or the account may be another one after every note.
      if (online.value && ownsDevice()) await upload(note).catch(report)
    }
    invalidateNoteQueries()
    event.emit('tags:refresh')
    uploaded()
  }

  return {
    offlineNoteStorage: storage,
    saveOfflineNote(note: OfflineNote) {
      storage.push(note)
      if (!storage.dirty) return
      // The device is full. Whoever wrote the note still has it before them, and must not believe it safe.
      remove(note.id)
      throw new Error(translations.t('operation-failed'))
    },
    removeOfflineNote: remove,
    async syncOfflineNotes() {
      if (!online.value || storage.list.length === 0) return
      await runInTurn('quenzo-offline-notes', uploadAll).catch(report)
    },
  }
}

async function created(note: OfflineNote, keep: (progress: UploadProgress) => void): Promise<string> {
  const { content, type, references, attachments, firstTriedAt } = note
  const arrived =
    firstTriedAt === undefined ? undefined : await arrivedNote({ ...note, sentAt: firstTriedAt })
  if (arrived) return arrived.id
  keep({ firstTriedAt: firstTriedAt ?? Date.now() })
  const { id } = await serviceApi.note.create.mutate({
    content,
    type: noteKindOf(type),
    references: references.map(({ toNoteId }) => toNoteId),
    attachmentIds: attachments.flatMap(({ attachmentId }) => attachmentId ?? []),
  })
  return id
}

/**
 * Gives the service all of a note. It takes two calls, and the page may go before either is answered: \`keep\` hears how
 * far it has come, so that the next try does not create the note again.
 */
async function uploadOfflineNote(note: OfflineNote, keep: (progress: UploadProgress) => void) {
  const serviceId = note.serviceId ?? (await created(note, keep))
  keep({ serviceId })
  await serviceApi.note.update.mutate({
    id: serviceId,
    baseVersion: 0,
    createdAt: new Date(note.createdAt),
    updatedAt: new Date(note.updatedAt),
    isTop: note.isTop,
    archived: note.isArchived,
    trashed: note.isRecycle,
    metadata: note.metadata,
  })
}
