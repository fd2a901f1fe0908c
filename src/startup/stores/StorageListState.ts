import { makeObservable, observable } from 'mobx'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { mergeList } from './mergeList.ts'
import { type StoredOptions, StoredState } from './StoredState.ts'
import { safeParse } from './safeParse.ts'

function parseList<Item>(text: string | null): Item[] {
  const value = text ? safeParse(text) : []
  return Array.isArray(value) ? value : []
}

/** A list that the device remembers. Pages that are open side by side share it. */
export class StorageListState<Item> extends StoredState {
  static safeParse = safeParse
  list: Item[] = []
  /** The stored text as this page last saw it. */
  #seen: string | null = null

  constructor(options: StoredOptions) {
    super(options)
    makeObservable(this, { list: observable })
    this.load()
  }

  load(): Item[] {
    const stored = deviceStorage.get(this.place)
    if (stored) {
      this.#seen = stored
      this.list = parseList(stored)
    }
    return this.list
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

  clear() {
    this.forget()
    this.#seen = null
    this.list = []
  }

  protected store() {
    const stored = deviceStorage.get(this.place)
    if (stored !== this.#seen) {
      this.list = mergeList(parseList<Item>(this.#seen), this.list, parseList<Item>(stored))
      this.#seen = stored
    }
    const text = JSON.stringify(this.list)
    if (!deviceStorage.set(this.place, text)) return false
    this.#seen = text
    return true
  }
}
