import { observable } from 'mobx'
import { deviceStorage } from '../../platform/deviceStorage.ts'

export interface StoredOptions {
  key: string
  debounceMs?: number
  /** Returns the current storage key, where that is not always `key`. */
  storageKey?: () => string
}

/** To compare what is stored with what is expected. Null is of a kind of its own. */
export const kindOf = (value: unknown) =>
  Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value

/** Base class of values in the device storage: decides under which key and when they are written. */
export abstract class StoredState {
  key: string
  /** Milliseconds from a change to the write, which takes along what comes meanwhile. */
  debounceMs: number
  /** Whether the value has changes that are not stored yet. */
  dirty = false
  saveTimer: ReturnType<typeof setTimeout> | undefined
  readonly #isRefused = observable.box(false)
  readonly #getStorageKey: (() => string) | undefined

  constructor({ key, debounceMs = 0, storageKey }: StoredOptions) {
    this.key = key
    this.debounceMs = debounceMs
    this.#getStorageKey = storageKey
    // Closing the page during the debounce would lose the last words typed.
    if (debounceMs > 0) document.addEventListener('visibilitychange', () => this.flush())
  }

  /** Whether the device refused the last write: its storage is full or blocked. */
  get isRefused(): boolean {
    return this.#isRefused.get()
  }

  protected get storageKey(): string {
    return this.#getStorageKey?.() ?? this.key
  }

  /** Writes the value to the device. Returns false if that failed. */
  protected abstract write(): boolean

  protected scheduleWrite() {
    this.dirty = true
    if (this.debounceMs === 0) return this.flush()
    // Later changes don't put it off: a crash would take all that was typed without a pause.
    this.saveTimer ??= setTimeout(() => {
      this.saveTimer = undefined
      this.flush()
    }, this.debounceMs)
  }

  /** Writes pending changes at once. */
  flush() {
    if (!this.dirty) return
    this.dirty = !this.write()
    this.#isRefused.set(this.dirty)
    if (this.dirty) console.error(`The device did not store "${this.key}"`)
  }

  protected removeFromDevice() {
    this.dirty = false
    this.#isRefused.set(false)
    deviceStorage.remove(this.storageKey)
  }
}
