import { makeObservable, observable, when } from 'mobx'
import { type CallOptions, CallState } from './CallState.ts'
import { pageSizeState } from './pageSizeState.ts'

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

function addMissing<Item extends Identified>(items: Item[], page: Item[]): Item[] {
  const present = new Set(items.map(({ id }) => id))
  return [...items, ...page.filter(({ id }) => !present.has(id))]
}

/** A list that is fetched page by page. */
export class PromisePageState<Item extends Identified, Query extends object = object> extends CallState {
  readonly sid = 'PromisePageState'
  function: (query: Partial<Query> & Page) => Promise<Item[]>
  defaultValue: Item[]
  /** Null once the first page has turned out to be empty. */
  value: Item[] | null
  /** The last page that has arrived, or the first. */
  page = 1
  readonly size = pageSizeState
  /** Set by the last page. Only `resetAndCall` takes it back. */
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

  /** Asks for the current page. Page and size are written into the query that the caller gives. */
  call(query?: Partial<Query>) {
    return this.#ask(this.page, query)
  }

  /** Asks for the page after the last one that has arrived, so that a failed page is asked for again. */
  async callNextPage(query?: Partial<Query>) {
    return this.isLoading ? undefined : this.#ask(this.page + 1, query)
  }

  /** Starts over with the first page, after the running call. Of several that wait, the newest is asked. */
  resetAndCall(query?: Partial<Query>) {
    if (!this.isLoading) return this.#startOver(query)
    this.#restartQuery = query
    this.#restart ??= this.#startOverWhenIdle()
    return this.#restart
  }

  setValue(value: Item[] | null) {
    this.value = value
  }

  toJSON() {
    return { value: this.value }
  }

  async #startOverWhenIdle() {
    while (this.isLoading) await when(() => !this.isLoading)
    this.#restart = undefined
    return this.#startOver(this.#restartQuery)
  }

  #startOver(query?: Partial<Query>) {
    this.isLoadAll = false
    this.page = 1
    return this.#ask(1, query)
  }

  async #ask(page: number, given: Partial<Query> = {}): Promise<Item[] | null | undefined> {
    if (this.isLocked) {
      console.warn('loadingLock')
      return undefined
    }
    return this.attempt(async () => {
      const size = Number(this.size.value)
      const query = Object.assign(given, { page, size })
      if (this.isLoadAll) return this.value
      const items = await this.function(query)
      if (!Array.isArray(items)) throw new Error('PromisePageState function must return array')
      this.#take(items, page, size)
      return this.value
    })
  }

  #take(items: Item[], page: number, size: number) {
    // Notes that wait for a connection may make a page longer than asked: another one may still follow.
    const isFull = items.length >= size
    const before = page === 1 ? [] : (this.value ?? [])
    this.page = page
    this.isLoadAll = !isFull
    if (items.length === 0) {
      if (page === 1) this.value = null
      return
    }
    this.value = isFull ? addMissing(before, items) : [...before, ...items]
    this.announce(this.value)
  }
}
