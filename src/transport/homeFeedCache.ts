import type { QueryClient } from '@tanstack/react-query'
import { ownsDevice } from './deviceOwner.ts'
import { isNoteListQuery, restoreSnapshot, snapshotOf } from './homeFeedSnapshot.ts'
import { feedCacheStorage } from './homeFeedStorage.ts'
import { queryClient } from './queryClient.ts'

/** Milliseconds. A burst of answers costs one write. */
const writeDelay = 500

const ignoreFailure = () => {}

/** Keeps the lists of notes that a return visit begins with. Of overlapping calls the last one wins. */
export function createHomeFeedCache(client: QueryClient, storage = feedCacheStorage, now = Date.now) {
  let activeUser = ''
  let generation = 0
  let endWatch: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let writes = Promise.resolve()

  async function write() {
    const entry = snapshotOf(client, now())
    // Once somebody else has signed in, answers to this page hold their notes.
    if (entry && activeUser && ownsDevice()) await storage.persist(activeUser, entry).catch(ignoreFailure)
  }

  function watch() {
    endWatch = client.getQueryCache().subscribe((event) => {
      const isNewList =
        event.type === 'updated' && event.action.type === 'success' && isNoteListQuery(event.query)
      if (!isNewList) return
      clearTimeout(timer)
      timer = setTimeout(() => {
        writes = writes.then(write)
      }, writeDelay)
    })
  }

  /** Empties the cache for the next user, or for nobody. Answers false when a later call has taken over. */
  async function change(userId: string) {
    generation += 1
    const own = generation
    endWatch?.()
    endWatch = undefined
    clearTimeout(timer)
    await writes
    if (own !== generation) return false
    client.clear()
    activeUser = userId
    return true
  }

  return {
    /** Settles when the cache holds the user's own lists, as far as the device has them. */
    async activate(userId: string) {
      if (userId === activeUser && endWatch) return
      if (!(await change(userId))) return
      const own = generation
      const entry = await storage.restore(userId).catch(ignoreFailure)
      if (own !== generation) return
      if (entry && !restoreSnapshot(client, entry, now())) storage.clear().catch(ignoreFailure)
      watch()
    },

    /** Nobody is signed in: nobody's lists stay, on screen or on the device. */
    async deactivate() {
      if (await change('')) await storage.clear().catch(ignoreFailure)
    },
  }
}

export const homeFeedCache = createHomeFeedCache(queryClient)
