import { deviceDatabase } from '../../platform/deviceDatabase.ts'

const request = deviceDatabase('quenzo-feed', 'note-lists')

/** Stores one entry per user in IndexedDB. */
export const feedCacheStorage = {
  /** Returns the user's entry, if any, and deletes those of others: they may never come back to this device. */
  restore: (userId: string): Promise<unknown> =>
    request((store) => {
      store.delete(IDBKeyRange.upperBound(userId, true))
      store.delete(IDBKeyRange.lowerBound(userId, true))
      return store.get(userId)
    }),

  persist: (userId: string, entry: unknown) => request((store) => store.put(entry, userId)),

  clear: () => request((store) => store.clear()),
}
