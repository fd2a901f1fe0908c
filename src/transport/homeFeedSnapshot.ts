import { type DehydratedState, dehydrate, hydrate, type Query, type QueryClient } from '@tanstack/react-query'

/** Raised whenever notes or lists change their form: an older client's would break the screens. */
const version = 1

const hour = 60 * 60 * 1000

/** How old lists may be that a return visit shows until the new ones are here, in milliseconds. */
export const HOME_FEED_CACHE_MAX_AGE = 24 * hour

/** Two pages fill any screen. Each further one would have to arrive before the feed is up to date. */
const mostPages = 2

/** What the device keeps for one user. */
interface FeedCacheEntry {
  version: number
  /** Milliseconds since 1970. */
  savedAt: number
  clientState: DehydratedState
}

export const isNoteListQuery = ({ queryKey: [path] }: Pick<Query, 'queryKey'>) =>
  Array.isArray(path) && path[0] === 'note' && path[1] === 'list'

/** Leaves a list that grows page by page its first ones. */
function trimNoteListPages(data: unknown) {
  const isPaged = typeof data === 'object' && data !== null && 'pages' in data && 'pageParams' in data
  if (!isPaged || !Array.isArray(data.pages) || !Array.isArray(data.pageParams)) return data
  return { pages: data.pages.slice(0, mostPages), pageParams: data.pageParams.slice(0, mostPages) }
}

/** The lists of notes that have arrived, or nothing before the first of them. */
export function snapshotOf(client: QueryClient, savedAt: number): FeedCacheEntry | undefined {
  const clientState = dehydrate(client, {
    shouldDehydrateMutation: () => false,
    shouldDehydrateQuery: (query) => isNoteListQuery(query) && query.state.status === 'success',
    serializeData: trimNoteListPages,
  })
  return clientState.queries.length > 0 ? { version, savedAt, clientState } : undefined
}

function isUsable(entry: unknown, now: number): entry is FeedCacheEntry {
  if (typeof entry !== 'object' || entry === null || !('savedAt' in entry && 'version' in entry)) return false
  const age = now - Number(entry.savedAt)
  return entry.version === version && age >= 0 && age <= HOME_FEED_CACHE_MAX_AGE
}

/** Answers false, and changes nothing, when the entry is too old for this client. */
export function restoreSnapshot(client: QueryClient, entry: unknown, now: number): boolean {
  if (!isUsable(entry, now)) return false
  hydrate(client, entry.clientState, { defaultOptions: { queries: { gcTime: HOME_FEED_CACHE_MAX_AGE } } })
  return true
}
