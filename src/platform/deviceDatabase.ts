type Ask<Result> = (store: IDBObjectStore) => IDBRequest<Result>

/**
 * A database on the device with a single object store. Returns a function that sends a request, and resolves to its result
 * once everything is stored. A damaged database may never respond: callers that keep people waiting for it need a limit.
 */
export function deviceDatabase(name: string, storeName: string) {
  let opening: Promise<IDBDatabase> | undefined
  return async <Result>(ask: Ask<Result>): Promise<Result> => {
    opening ??= open(name, storeName)
    const former = opening
    let transaction: IDBTransaction
    try {
      transaction = beginIn(await former)
    } catch {
      // Safari closes the databases of pages in the background, and they stay closed until they are opened again.
      if (opening === former) opening = open(name, storeName)
      transaction = beginIn(await opening)
    }
    // Without a wait in between: a browser may end a transaction that has no request yet.
    return transact(transaction, ask)
  }
}

async function open(name: string, storeName: string): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1)
  request.onupgradeneeded = () => {
    request.result.createObjectStore(storeName)
  }
  const database = await new Promise<IDBDatabase>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
  // A database may open, and then answer nothing else.
  await transact(beginIn(database), (store) => store.count())
  return database
}

function beginIn(database: IDBDatabase): IDBTransaction {
  // Without this, browsers report as stored what an empty battery still takes away.
  return database.transaction([...database.objectStoreNames], 'readwrite', { durability: 'strict' })
}

/** Rejects also if the device has no room, which shows only after the request has succeeded. */
function transact<Result>(transaction: IDBTransaction, ask: Ask<Result>): Promise<Result> {
  const [storeName = ''] = transaction.objectStoreNames
  const request = ask(transaction.objectStore(storeName))
  // In Safari, a transaction that is still open when people leave the page blocks the database for all later pages.
  transaction.commit()
  return new Promise((resolve, reject) => {
    // Safari's private windows store no files, and complete the transaction all the same.
    const settle = () => (request.error ? reject(request.error) : resolve(request.result))
    transaction.oncomplete = () => {
      if (request.readyState === 'done') return settle()
      // Chromium reads what is larger than a megabyte only now.
      request.onsuccess = settle
      request.onerror = settle
    }
    transaction.onabort = () => reject(transaction.error)
  })
}
