import {
  hashKey,
  matchQuery,
  notifyManager,
  type Query,
  type QueryClient,
  type QueryFilters,
  type QueryKey,
} from '@tanstack/react-query'
import { isPaged } from './longLists.ts'

/** A change to the cache before the service has confirmed it. */
export interface OptimisticChange {
  /** The cached queries that it may write to. */
  queries: QueryFilters[]
  /** Writes to the cache. It is applied again over newer data, so it must not close over the old data. */
  apply: () => void
}

/**
 * The pending optimistic changes of a cache. To roll one back, the queries return to the service's last data, and the
 * other pending changes are applied again.
 */
export class OptimisticChanges {
  readonly #client: QueryClient
  #pending: OptimisticChange[] = []
  /** The changed queries without the pending changes, by hash. */
  readonly #serverData = new Map<string, QueryDataSnapshot>()

  constructor(client: QueryClient) {
    this.#client = client
    const cache = client.getQueryCache()
    cache.subscribe((event) => {
      if (event.type === 'removed') {
        this.#serverData.delete(event.query.queryHash)
        // The cache is cleared on sign-out: pending changes must not show up in the next user's lists.
        if (cache.getAll().length === 0) this.#pending = []
      }
      const isResponse = event.type === 'updated' && event.action.type === 'success' && !event.action.manual
      if (!isResponse || !this.#isChanged(event.query)) return
      this.#storeServerData(event.query)
      this.rebase()
    })
  }

  async begin(change: OptimisticChange): Promise<OptimisticChange> {
    // A response from before the change would undo it. First loads go on: they have no data to lose, and users wait.
    const refetching = this.#loadedQueries().filter((query) => affects(change, query))
    await Promise.all(refetching.map((query) => query.cancel({ revert: true })))
    this.#pending.push(change)
    this.#storeMissingServerData()
    change.apply()
    return change
  }

  /** Ends a change. `write` replaces it with what the service accepted; without `write` it is rolled back. */
  finish(change: OptimisticChange, write?: () => void) {
    if (!this.#pending.includes(change)) return
    this.#pending = this.#pending.filter((other) => other !== change)
    const isAlreadyShown = this.#pending.length === 0 && write === change.apply
    if (isAlreadyShown) this.#serverData.clear()
    else this.rebase(write)
  }

  /** Whether changes are pending that were begun with this very list of queries. */
  isPending(queries: QueryFilters[]): boolean {
    return this.#pending.some((change) => change.queries === queries)
  }

  /** The service's last data of a query that has pending changes. */
  serverData(queryKey: QueryKey): unknown {
    return this.#serverData.get(hashKey(queryKey))?.[1]
  }

  /** Applies the pending changes again, over the service's data and what `write` adds to it. */
  rebase(write?: () => void) {
    notifyManager.batch(() => {
      restoreQueryData(this.#client, this.#serverData.values())
      write?.()
      this.#serverData.clear()
      this.#storeMissingServerData()
      for (const { apply } of this.#pending) apply()
    })
  }

  #storeMissingServerData() {
    for (const query of this.#loadedQueries()) {
      if (this.#isChanged(query) && !this.#serverData.has(query.queryHash)) this.#storeServerData(query)
    }
  }

  #storeServerData(query: Query) {
    const before = this.#serverData.get(query.queryHash)?.[1]
    this.#serverData.set(query.queryHash, [query.queryKey, serverDataOf(query, before)])
  }

  #isChanged(query: Query): boolean {
    return this.#pending.some((change) => affects(change, query))
  }

  #loadedQueries(): Query[] {
    return this.#client
      .getQueryCache()
      .getAll()
      .filter(({ state }) => state.data !== undefined)
  }
}

const affects = ({ queries }: OptimisticChange, query: Query) =>
  queries.some((filters) => matchQuery(filters, query))

/** `fetchNextPage` stores the new page with the changed pages before it: for those, `before` has the service's data. */
function serverDataOf({ state: { data, fetchMeta } }: Query, before: unknown): unknown {
  if (!fetchMeta?.fetchMore || !isPaged(data) || !isPaged(before)) return data
  return { ...data, pages: data.pages.map((page, index) => before.pages[index] ?? page) }
}

type QueryDataSnapshot = [key: QueryKey, data: unknown]

/** Puts back the data of cached queries. Queries without a snapshot keep theirs. */
export function restoreQueryData(client: QueryClient, snapshots?: Iterable<QueryDataSnapshot>) {
  for (const [key, data] of snapshots ?? []) client.setQueryData(key, data)
}
