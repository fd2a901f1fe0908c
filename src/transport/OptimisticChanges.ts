import {
  hashKey,
  type InfiniteData,
  matchQuery,
  notifyManager,
  type Query,
  type QueryClient,
  type QueryFilters,
  type QueryKey,
} from '@tanstack/react-query'
import { type QueryDataSnapshot, restoreQueryData } from './restoreQueryData.ts'

/** What people see of a change before the service has answered it. */
export interface OptimisticChange {
  /** The cached queries that it may write to. */
  queries: QueryFilters[]
  /** Writes it to the cache. It runs again over what those queries hold later, so it remembers no result. */
  apply: () => void
}

const concerns = ({ queries }: OptimisticChange, query: Query) =>
  queries.some((filters) => matchQuery(filters, query))

const isPaged = (data: unknown): data is InfiniteData<unknown> =>
  typeof data === 'object' && data !== null && 'pages' in data

/** A further page arrives together with those before it as they are shown: of these, only `before` is an answer. */
function answerOf({ state: { data, fetchMeta } }: Query, before: unknown): unknown {
  if (!fetchMeta?.fetchMore || !isPaged(data) || !isPaged(before)) return data
  return { ...data, pages: data.pages.map((page, index) => before.pages[index] ?? page) }
}

/**
 * The changes that the service has not answered yet. A refused one goes without taking others along: the queries
 * return to what the service said last, and the changes that still wait are written again.
 */
export class OptimisticChanges {
  readonly #client: QueryClient
  #pending: OptimisticChange[] = []
  /** What the changed queries hold without the pending changes. */
  readonly #answers = new Map<string, QueryDataSnapshot>()

  constructor(client: QueryClient) {
    this.#client = client
    const cache = client.getQueryCache()
    cache.subscribe((event) => {
      if (event.type === 'removed') {
        this.#answers.delete(event.query.queryHash)
        // The cache is cleared when its user leaves: what they changed must not show in the next one's lists.
        if (cache.getAll().length === 0) this.#pending = []
      }
      const isAnswer = event.type === 'updated' && event.action.type === 'success' && !event.action.manual
      if (!isAnswer || !this.#isChanged(event.query)) return
      this.#takeAnswer(event.query)
      this.show()
    })
  }

  async begin(change: OptimisticChange): Promise<OptimisticChange> {
    // An answer from before the change would undo it. What has no data yet has nothing to lose, and people wait.
    const reloading = this.#loaded().filter((query) => concerns(change, query))
    await Promise.all(reloading.map((query) => query.cancel({ revert: true })))
    this.#pending.push(change)
    this.#takeMissingAnswers()
    change.apply()
    return change
  }

  /** Ends a change. What `accepted` writes stays in its place; without it, nothing of the change does. */
  finish(change: OptimisticChange, accepted?: () => void) {
    if (!this.#pending.includes(change)) return
    this.#pending = this.#pending.filter((other) => other !== change)
    const isShownAlready = this.#pending.length === 0 && accepted === change.apply
    if (isShownAlready) this.#answers.clear()
    else this.show(accepted)
  }

  /** What the service said last of a query, where changes lie over it. */
  answerOf(queryKey: QueryKey): unknown {
    return this.#answers.get(hashKey(queryKey))?.[1]
  }

  /** Writes the pending changes over the answers, which `accepted` adds to. */
  show(accepted?: () => void) {
    notifyManager.batch(() => {
      restoreQueryData(this.#client, this.#answers.values())
      accepted?.()
      this.#answers.clear()
      this.#takeMissingAnswers()
      for (const { apply } of this.#pending) apply()
    })
  }

  #takeMissingAnswers() {
    for (const query of this.#loaded()) {
      if (this.#isChanged(query) && !this.#answers.has(query.queryHash)) this.#takeAnswer(query)
    }
  }

  #takeAnswer(query: Query) {
    const before = this.#answers.get(query.queryHash)?.[1]
    this.#answers.set(query.queryHash, [query.queryKey, answerOf(query, before)])
  }

  #isChanged(query: Query): boolean {
    return this.#pending.some((change) => concerns(change, query))
  }

  #loaded(): Query[] {
    return this.#client
      .getQueryCache()
      .getAll()
      .filter(({ state }) => state.data !== undefined)
  }
}
