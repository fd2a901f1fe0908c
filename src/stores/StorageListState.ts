import { makeObservable, observable } from 'mobx'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { mergeList } from '../platform/mergeList.ts'
import { safeParse } from '../platform/safeParse.ts'
import { type StoredOptions, StoredState } from './StoredState.ts'

function parseList<Item>(text: string | null): Item[] {
  const value = text ? safeParse(text) : []
  return Array.isArray(value) ? value : []
}

/**
 * A list that the device remembers. Pages that are open side by side write into the same one, each what it has changed
 * itself: `list` is what this page has read or written, so that it takes away nothing that it has never shown.
 */
export class StorageListState<Item> extends StoredState {
  static safeParse = safeParse
  list: Item[] = []
  /** `list` as it was when it last went with the device. */
  #settled = '[]'

  constructor(options: StoredOptions) {
    super(options)
    makeObservable(this, { list: observable })
    this.load()
  }

  load(): Item[] {
    const stored = deviceStorage.get(this.place)
    if (stored) {
      this.list = parseList(stored)
      this.#settled = JSON.stringify(this.list)
    }
    return this.list
  }

  /** Reads what other pages have written since, and keeps what this one has not written yet. */
  catchUp() {
    this.flush()
    if (!this.dirty) this.load()
  }

  push(item: Item) {
    this.save([...this.list, item])
  }

  remove(index: number) {
    this.save(this.list.filter((_, position) => position !== index))
  }

  /** Removes the first item that matches. */
  removeByFind(matches: (item: Item) => boolean) {
    this.remove(this.list.findIndex(matches))
  }

  /** Without a list, writes the current one: its items may have been changed inside. */
  save(list?: Item[]) {
    if (list) this.list = list
    this.write()
  }

  /** Takes this page's items away. */
  clear() {
    this.save([])
    this.flush()
    if (deviceStorage.get(this.place) === '[]') this.forget()
  }

  /** Takes away those of all pages. */
  clearAll() {
    this.forget()
    this.list = []
    this.#settled = '[]'
  }

  protected store() {
    const own = JSON.stringify(this.list)
    const stored = deviceStorage.get(this.place)
    const isOwn = stored === this.#settled
    const merged = isOwn ? this.list : mergeList(parseList(this.#settled), this.list, parseList<Item>(stored))
    if (!deviceStorage.set(this.place, JSON.stringify(merged))) return false
    this.#settled = own
    return true
  }
}
