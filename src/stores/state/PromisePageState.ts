import { makeObservable, observable, when } from 'mobx'
import { type CallOptions, CallState } from './CallState.ts'
import { StorageState } from './StorageState.ts'

/** Items per page, for all lists. */
export const pageSizeState = new StorageState({ key: 'pageSize', default: 30 })

interface Identified {
  id?: string | number
}

interface Page {
  page: number
  size: number
}

interface PromisePageStateOptions<Item, Query> extends CallOptions {
  function: (query: Partial<Query> & Page) => Promise<Item[]>
  defaultValue?: Item[]
}

/** An observable list that is fetched page by page. */
export class PromisePageState<Item extends Identified, Query extends object = object> extends CallState {
  readonly sid = 'PromisePageState'
  function: (query: Partial<Query> & Page) => Promise<Item[]>
  defaultValue: Item[]
  /** Null if the first page was empty. */
  value: Item[] | null
  /** The last page that was loaded, or 1. */
  page = 1
  readonly size = pageSizeState
  /** Set after the last page, and reset only by `resetAndCall`. */
  isLoadAll = false
  #restart: Promise<Item[] | null | undefined> | undefined
  #restartQuery: Partial<Query> | undefined

  constructor(options: PromisePageStateOptions<Item, Query>) {
    super(options)
    this.function = options.function
    this.defaultValue = options.defaultValue ?? []
    this.value = this.defaultValue
    makeObservable(this, { value: observable, page: observable, isLoadAll: observable })
  }

  get isLoading(): boolean {
    return this.loading.value
  }

  get isEmpty(): boolean {
    return !this.isLoading && !this.value?.length
  }

  /** Fetches the current page. Adds `page` and `size` to the given query object. */
  call(query?: Partial<Query>) {
    return this.#fetch(this.page, query)
  }

  /** Fetches the page after the last one loaded, so that a failed page is retried. */
  async callNextPage(query?: Partial<Query>) {
    return this.isLoading ? undefined : this.#fetch(this.page + 1, query)
  }

  /** Restarts from the first page once the running call has ended. Of several waiting queries only the last is sent. */
  resetAndCall(query?: Partial<Query>) {
    if (!this.isLoading) return this.#fetchFirstPage(query)
    this.#restartQuery = query
    this.#restart ??= this.#restartWhenIdle()
    return this.#restart
  }

  setValue(value: Item[] | null) {
    this.value = value
  }

  toJSON() {
    return { value: this.value }
  }

  async #restartWhenIdle() {
    while (this.isLoading) await when(() => !this.isLoading)
    this.#restart = undefined
    return this.#fetchFirstPage(this.#restartQuery)
  }

  #fetchFirstPage(query?: Partial<Query>) {
    this.isLoadAll = false
    this.page = 1
    return this.#fetch(1, query)
  }

  async #fetch(page: number, given: Partial<Query> = {}): Promise<Item[] | null | undefined> {
    if (this.isLocked) {
      console.warn('loadingLock')
      return undefined
    }
    return this.run(async () => {
      const size = Number(this.size.value)
      const query = Object.assign(given, { page, size })
      if (this.isLoadAll) return this.value
      const items = await this.function(query)
      if (!Array.isArray(items)) throw new Error('PromisePageState function must return array')
      this.#addPage(items, page, size)
      return this.value
    })
  }

  #addPage(items: Item[], page: number, size: number) {
    // Offline notes may make a page longer than `size`: more pages can follow.
    const isFull = items.length >= size
    const previous = page === 1 ? [] : (this.value ?? [])
    this.page = page
    this.isLoadAll = !isFull
    if (items.length === 0) {
      if (page === 1) this.value = null
      return
    }
    this.value = isFull ? appendNew(previous, items) : [...previous, ...items]
    this.showSuccess(this.value)
  }
}

function appendNew<Item extends Identified>(items: Item[], page: Item[]): Item[] {
  const present = new Set(items.map(({ id }) => id))
  return [...items, ...page.filter(({ id }) => !present.has(id))]
}
