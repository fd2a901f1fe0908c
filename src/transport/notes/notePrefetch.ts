import type { NoteListPage } from '../../contracts/notes/note.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import type { ApiClient } from '../api.tsx'
import type { NoteListQuery } from './noteListQuery.ts'

interface ShownList {
  userId: string
  /** Path and query of the page that showed it. */
  address: string
  /** As JSON. */
  query: string
}

const storageKey = 'quenzo:last-list'
/** Milliseconds after which the response may be stale. */
const maxAge = 10_000

let prefetched: { list: ShownList; requestedAt: number; response: Promise<NoteListPage> } | undefined

/** Stores the list that the next visit to this address will prefetch. */
export function rememberList(userId: string, query: string) {
  deviceStorage.set(
    storageKey,
    JSON.stringify({ userId, address: currentAddress(), query } satisfies ShownList),
  )
}

/** Nobody is signed in: the service would refuse the request. */
export const forgetList = () => deviceStorage.remove(storageKey)

/** Requests the notes that this address showed last, before the application's code and the session have loaded. */
export function prefetchNotes(client: ApiClient) {
  const list = safeParse(deviceStorage.get(storageKey) ?? 'null')
  if (!isShownList(list) || list.address !== currentAddress()) return
  prefetched = { list, requestedAt: Date.now(), response: client.note.list.query(JSON.parse(list.query)) }
  // `takePrefetchedNotes` handles the rejection; this avoids an "unhandled rejection" if nobody calls it.
  prefetched.response.catch(() => {})
}

/** Returns the prefetched notes once, to the user who saw the list. Undefined if the request failed. */
export async function takePrefetchedNotes(
  userId: string,
  query: NoteListQuery,
): Promise<NoteListPage | undefined> {
  const taken = prefetched
  prefetched = undefined
  if (!taken || taken.list.userId !== userId || Date.now() - taken.requestedAt > maxAge) return undefined
  if (taken.list.query !== JSON.stringify(query)) return undefined
  return taken.response.catch(() => undefined)
}

const currentAddress = () => window.location.pathname + window.location.search

const isShownList = (value: unknown): value is ShownList =>
  typeof value === 'object' && value !== null && 'address' in value && 'query' in value
