import { makeObservable, observable } from 'mobx'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { mergeList } from '../../platform/mergeList.ts'
import { type StoredOptions, StoredState } from './StoredState.ts'

/**
 * An observable list that is stored on the device. Several tabs may write to the same key: each merges only its own
 * changes into the stored list, so that none removes items that it has never loaded.
 */
export class StorageListState<Item> extends StoredState {
  static safeParse = safeParse
  /** What this tab has loaded or added, not all that is stored. */
  list: Item[] = []
  /** JSON of `list` at the last load or write: the base of the merge. */
  #synced = '[]'

  constructor(options: StoredOptions) {
    super(options)
    makeObservable(this, { list: observable })
    this.load()
  }

  load(): Item[] {
    const stored = deviceStorage.get(this.storageKey)
    if (stored) {
      this.list = parseList<Item>(stored).filter((item) => this.isLoaded(item))
      this.#synced = JSON.stringify(this.list)
    }
    return this.list
  }

  /** Whether `load` takes this item. Others stay on the device, whatever this tab writes. */
  protected isLoaded(_item: Item): boolean {
    return true
  }

  /** Loads what other tabs have written, without losing changes that are not stored yet. */
  refresh() {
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

  /** Without an argument, saves the current list, whose items may have been mutated. */
  save(list?: Item[]) {
    if (list) this.list = list
    this.scheduleWrite()
  }

  /** Removes this tab's items. */
  clear() {
    this.save([])
    this.flush()
    if (deviceStorage.get(this.storageKey) === '[]') this.removeFromDevice()
  }

  /** Removes the items of all tabs. */
  clearAll() {
    this.removeFromDevice()
    this.list = []
    this.#synced = '[]'
  }

  protected write() {
    const own = JSON.stringify(this.list)
    const stored = deviceStorage.get(this.storageKey)
    const isUnchanged = stored === this.#synced
    const merged = isUnchanged
      ? this.list
      : mergeList(parseList(this.#synced), this.list, parseList<Item>(stored))
    if (!deviceStorage.set(this.storageKey, JSON.stringify(merged))) return false
    this.#synced = own
    return true
  }
}

/** Reads a stored list. Anything else is an empty one. */
export function parseList<Item>(text: string | null): Item[] {
  const value = text ? safeParse(text) : []
  return Array.isArray(value) ? value : []
}
