import { deviceDatabase } from '../../platform/deviceDatabase.ts'
import { isSessionBrief } from '../session/briefSession.ts'

const request = deviceDatabase('quenzo-feed', 'note-lists')

/** Stores one entry per user in IndexedDB, and none if the session ends with the browser: others may use it next. */
export const feedCacheStorage = {
  /** Returns the user's entry, if any, and deletes those of others: they may never come back to this device. */
  restore: (userId: string): Promise<unknown> =>
    request((store) => {
      if (isSessionBrief()) return store.clear()
      store.delete(IDBKeyRange.upperBound(userId, true))
      store.delete(IDBKeyRange.lowerBound(userId, true))
      return store.get(userId)
    }),

  async persist(userId: string, entry: unknown) {
    if (!isSessionBrief()) await request((store) => store.put(entry, userId))
  },

  clear: () => request((store) => store.clear()),
}
