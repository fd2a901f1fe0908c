import { deviceDatabase, promisify } from '../../platform/deviceDatabase.ts'

const objectStore = deviceDatabase('quenzo-feed', 'note-lists')

/** Stores one entry per user in IndexedDB. */
export const feedCacheStorage = {
  /** Returns the user's entry, if any, and deletes those of others: they may never come back to this device. */
  async restore(userId: string): Promise<unknown> {
    const store = await objectStore()
    const [entry, keys] = await Promise.all([promisify(store.get(userId)), promisify(store.getAllKeys())])
    await Promise.all(keys.filter((key) => key !== userId).map((key) => promisify(store.delete(key))))
    return entry
  },

  async persist(userId: string, entry: unknown) {
    await promisify((await objectStore()).put(entry, userId))
  },

  async clear() {
    await promisify((await objectStore()).clear())
  },
}
