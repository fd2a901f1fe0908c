import { makeObservable, observable } from 'mobx'
import { deviceStorage, parseList, safeParse } from '../../platform/deviceStorage.ts'
import { mergeList } from '../../platform/mergeList.ts'
import { kindOf, type StoredOptions, StoredState } from './StoredState.ts'

interface StorageListOptions<Item> extends StoredOptions {
  /** What every item has. Damaged ones, without a field or with one of another kind, only stay on the device. */
  example?: Partial<Item>
}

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
  readonly #example: object

  constructor({ example = {}, ...options }: StorageListOptions<Item>) {
    super(options)
    this.#example = example
    makeObservable(this, { list: observable })
    this.load()
  }

  load(): Item[] {
    const stored = deviceStorage.get(this.storageKey)
    if (stored) {
      this.list = parseList<Item>(stored).filter((item) => this.#isSound(item))
      this.#synced = JSON.stringify(this.list)
    }
    return this.list
  }

  #isSound(item: Item): boolean {
    const fields = new Map(Object.entries(Object(item)))
    return Object.entries(this.#example).every(([name, value]) => kindOf(fields.get(name)) === kindOf(value))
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
