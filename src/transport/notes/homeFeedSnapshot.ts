import { type DehydratedState, dehydrate, hydrate, type Query, type QueryClient } from '@tanstack/react-query'

/** Increase it when the shape of notes or lists changes: old entries would break the screens. */
const version = 1

const hour = 60 * 60 * 1000

/** Milliseconds for which a return visit shows stored lists while it refetches them. */
export const HOME_FEED_CACHE_MAX_AGE = 24 * hour

/** Two pages fill any screen, and each stored page is refetched before the feed is up to date. */
const mostPages = 2

/** People return to the lists that they visited last. All of them would be many megabytes after a day. */
const mostLists = 5

/** What is stored for one user. */
interface FeedCacheEntry {
  version: number
  /** Milliseconds since 1970. */
  savedAt: number
  clientState: DehydratedState
}

export const isNoteListQuery = ({ queryKey: [path] }: Pick<Query, 'queryKey'>) =>
  Array.isArray(path) && path[0] === 'note' && path[1] === 'list'

/** Cuts an infinite list down to its first pages. */
function trimNoteListPages(data: unknown) {
  const isPaged = typeof data === 'object' && data !== null && 'pages' in data && 'pageParams' in data
  if (!isPaged || !Array.isArray(data.pages) || !Array.isArray(data.pageParams)) return data
  return { pages: data.pages.slice(0, mostPages), pageParams: data.pageParams.slice(0, mostPages) }
}

/** The note lists that were loaded last, or undefined if there are none yet. */
export function snapshotOf(client: QueryClient, savedAt: number): FeedCacheEntry | undefined {
  const lists = client
    .getQueryCache()
    .findAll({ predicate: (query) => isNoteListQuery(query) && query.state.data !== undefined })
    .sort((one, other) => other.state.dataUpdatedAt - one.state.dataUpdatedAt)
    .slice(0, mostLists)
  const clientState = dehydrate(client, {
    shouldDehydrateMutation: () => false,
    shouldDehydrateQuery: (query) => lists.includes(query),
    serializeData: trimNoteListPages,
  })
  // Not all browsers can store the error of a reload that failed.
  for (const { state } of clientState.queries) {
    Object.assign(state, { status: 'success', error: null, fetchFailureReason: null })
  }
  return clientState.queries.length > 0 ? { version, savedAt, clientState } : undefined
}

function isUsable(entry: unknown, now: number): entry is FeedCacheEntry {
  if (typeof entry !== 'object' || entry === null || !('savedAt' in entry && 'version' in entry)) return false
  const age = now - Number(entry.savedAt)
  return entry.version === version && age >= 0 && age <= HOME_FEED_CACHE_MAX_AGE
}

/** Returns false, and changes nothing, if the entry is outdated. */
export function restoreSnapshot(client: QueryClient, entry: unknown, now: number): boolean {
  if (!isUsable(entry, now)) return false
  hydrate(client, entry.clientState, { defaultOptions: { queries: { gcTime: HOME_FEED_CACHE_MAX_AGE } } })
  return true
}
