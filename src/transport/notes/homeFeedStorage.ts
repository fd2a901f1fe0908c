const storeName = 'note-lists'

/** Milliseconds. A damaged database may never respond, and the application waits for this one. */
const openTimeout = 2000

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

let opened: Promise<IDBDatabase> | undefined

async function objectStore(): Promise<IDBObjectStore> {
  opened ??= Promise.race([open(), timeout()])
  return (await opened).transaction(storeName, 'readwrite').objectStore(storeName)
}

function open(): Promise<IDBDatabase> {
  const request = indexedDB.open('quenzo-feed', 1)
  request.onupgradeneeded = () => {
    request.result.createObjectStore(storeName)
  }
  return promisify(request)
}

const timeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The database of the device does not answer')), openTimeout)
  })

const promisify = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
