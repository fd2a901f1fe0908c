import { openDB } from 'idb'

const lists = 'note-lists'

const open = () =>
  openDB('quenzo-feed', 1, {
    upgrade(database) {
      database.createObjectStore(lists)
    },
  })

/** Milliseconds. Damaged databases may never answer, and the application waits for this one. */
const longestWait = 2000

const timeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The database of the device does not answer')), longestWait)
  })

let opened: ReturnType<typeof open> | undefined

const database = () => {
  opened ??= Promise.race([open(), timeout()])
  return opened
}

/** Keeps an entry on the device, under the id of the user to whom it belongs. */
export const feedCacheStorage = {
  /** Answers the user's entry, if there is one. Nobody else's stays: they may never come back to this device. */
  async restore(userId: string): Promise<unknown> {
    const { store } = (await database()).transaction(lists, 'readwrite')
    const [entry, keys] = await Promise.all([store.get(userId), store.getAllKeys()])
    await Promise.all(keys.filter((key) => key !== userId).map((key) => store.delete(key)))
    return entry
  },

  async persist(userId: string, entry: unknown) {
    await (await database()).put(lists, entry, userId)
  },

  async clear() {
    await (await database()).clear(lists)
  },
}
