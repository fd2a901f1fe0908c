import { runInTurn } from '../../platform/runInTurn.ts'
import { translations } from '../../texts/translations.ts'
import { authClient } from '../../transport/auth.ts'
import { owned, ownsDevice, pageUser } from '../../transport/deviceOwner.ts'
import { event } from '../../transport/event.ts'
import { invalidateNoteQueries } from '../../transport/queryClient.ts'
import { online } from '../online.ts'
import { StorageListState } from '../StorageListState.ts'
import type { OfflineNote } from './offlineNote.ts'
import { uploadOfflineNote } from './uploadOfflineNote.ts'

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
