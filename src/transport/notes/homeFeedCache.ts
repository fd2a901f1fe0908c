import type { QueryClient } from '@tanstack/react-query'
import { queryClient } from '../queryClient.ts'
import { ownsDevice } from '../session/deviceOwner.ts'
import { isNoteListQuery, restoreSnapshot, snapshotOf } from './homeFeedSnapshot.ts'
import { feedCacheStorage } from './homeFeedStorage.ts'

/** Milliseconds to debounce writes. */
const writeDelay = 500

const ignoreFailure = () => {}

/** Persists the cached note lists, so that a return visit starts with them. Of overlapping calls the last one wins. */
export function createHomeFeedCache(client: QueryClient, storage = feedCacheStorage, now = Date.now) {
  let activeUser = ''
  /** Tells a call whether a later one has replaced it. */
  let generation = 0
  let unsubscribe: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let writes = Promise.resolve()

  async function write() {
    const entry = snapshotOf(client, now())
    // After another user has signed in, responses to this page contain their notes.
    if (entry && activeUser && ownsDevice()) await storage.persist(activeUser, entry).catch(ignoreFailure)
  }

  function subscribe() {
    unsubscribe = client.getQueryCache().subscribe((event) => {
      const isNewList =
        event.type === 'updated' && event.action.type === 'success' && isNoteListQuery(event.query)
      if (!isNewList) return
      clearTimeout(timer)
      timer = setTimeout(() => {
        writes = writes.then(write)
      }, writeDelay)
    })
  }

  /** Clears the query cache for the next user, or for nobody. Returns false if a later call has replaced this one. */
  async function switchUser(userId: string) {
    generation += 1
    const own = generation
    unsubscribe?.()
    unsubscribe = undefined
    clearTimeout(timer)
    await writes
    if (own !== generation) return false
    client.clear()
    activeUser = userId
    return true
  }

  return {
    /** Resolves when the user's stored lists are in the query cache, or after `late`: what comes then is dropped. */
    async activate(userId: string, late: Promise<undefined> = new Promise(() => {})) {
      if (userId === activeUser && unsubscribe) return
      if (!(await switchUser(userId))) return
      const own = generation
      const entry = await Promise.race([storage.restore(userId).catch(ignoreFailure), late])
      if (own !== generation) return
      if (entry && !restoreSnapshot(client, entry, now())) storage.clear().catch(ignoreFailure)
      subscribe()
    },

    /** After a sign-out: removes all lists from the query cache and the device. */
    async deactivate() {
      if (await switchUser('')) await storage.clear().catch(ignoreFailure)
    },
  }
}

export const homeFeedCache = createHomeFeedCache(queryClient)
