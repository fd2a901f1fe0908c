/** Milliseconds. A damaged database may never respond, and the application waits for some. */
const openTimeout = 2000

/** A database on the device with a single object store. Returns a function that begins a transaction. */
export function deviceDatabase(name: string, storeName: string): () => Promise<IDBObjectStore> {
  let opened: Promise<IDBDatabase> | undefined
  return async () => {
    opened ??= Promise.race([open(name, storeName), timeout()])
    return (await opened).transaction(storeName, 'readwrite').objectStore(storeName)
  }
}

function open(name: string, storeName: string): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1)
  request.onupgradeneeded = () => {
    request.result.createObjectStore(storeName)
  }
  return promisify(request)
}

const timeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The database of the device does not answer')), openTimeout)
  })

export const promisify = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** Rejects if the device has no room, which shows only after all requests have succeeded. */
export const whenStored = ({ transaction }: IDBObjectStore) =>
  new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve()
    transaction.onabort = () => reject(transaction.error)
  })
