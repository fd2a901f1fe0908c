import superjson from 'superjson'
import { deviceDatabase } from '../../platform/deviceDatabase.ts'
import { tabStorage } from '../../platform/deviceStorage.ts'
import { isSessionBrief } from '../session/briefSession.ts'

const request = deviceDatabase('quenzo-feed', 'note-lists')

const tabKey = 'noteLists'

interface TabEntry {
  userId: string
  entry: unknown
}

/** Stores one entry per user: in IndexedDB, or for the tab alone if the session ends with the browser. */
export const feedCacheStorage = {
  /** Returns the user's entry, if any, and deletes those of others: they may never come back to this device. */
  async restore(userId: string): Promise<unknown> {
    if (isSessionBrief()) {
      const stored = tabStorage.get(tabKey)
      const kept = stored ? superjson.parse<TabEntry>(stored) : undefined
      return kept?.userId === userId ? kept.entry : undefined
    }
    return request((store) => {
      store.delete(IDBKeyRange.upperBound(userId, true))
      store.delete(IDBKeyRange.lowerBound(userId, true))
      return store.get(userId)
    })
  },

  async persist(userId: string, entry: unknown) {
    if (isSessionBrief()) tabStorage.set(tabKey, superjson.stringify({ userId, entry }))
    else await request((store) => store.put(entry, userId))
  },

  async clear() {
    tabStorage.remove(tabKey)
    await request((store) => store.clear())
  },
}
