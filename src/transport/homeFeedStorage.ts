const lists = 'note-lists'

/** The device's database answers through events. A package for it would only lengthen the first load. */
const answerOf = <Answer>(request: IDBRequest<Answer>) =>
  new Promise<Answer>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

function open(): Promise<IDBDatabase> {
  const request = indexedDB.open('quenzo-feed', 1)
  request.onupgradeneeded = () => {
    request.result.createObjectStore(lists)
  }
  return answerOf(request)
}

/** Milliseconds. Damaged databases may never answer, and the application waits for this one. */
const longestWait = 2000

const timeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The database of the device does not answer')), longestWait)
  })

let opened: Promise<IDBDatabase> | undefined

async function entries(): Promise<IDBObjectStore> {
  opened ??= Promise.race([open(), timeout()])
  return (await opened).transaction(lists, 'readwrite').objectStore(lists)
}

/** Keeps an entry on the device, under the id of the user to whom it belongs. */
export const feedCacheStorage = {
  /** Answers the user's entry, if there is one. Nobody else's stays: they may never come back to this device. */
  async restore(userId: string): Promise<unknown> {
    const store = await entries()
    const [entry, keys] = await Promise.all([answerOf(store.get(userId)), answerOf(store.getAllKeys())])
    await Promise.all(keys.filter((key) => key !== userId).map((key) => answerOf(store.delete(key))))
    return entry
  },

  async persist(userId: string, entry: unknown) {
    await answerOf((await entries()).put(entry, userId))
  },

  async clear() {
    await answerOf((await entries()).clear())
  },
}
