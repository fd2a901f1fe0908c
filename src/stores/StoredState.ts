import { deviceStorage } from '../platform/deviceStorage.ts'

export interface StoredOptions {
  key: string
  debounceMs?: number
  /** Where the value is just now, if it is not always under its key. */
  place?: () => string
}

/** What all holders of values on the device share: where and when the value is written. */
export abstract class StoredState {
  key: string
  /** How long changes rest before they are written, in milliseconds. */
  debounceMs: number
  /** Whether the value differs from what the device has. */
  dirty = false
  saveTimer: ReturnType<typeof setTimeout> | undefined
  readonly #place: (() => string) | undefined

  constructor({ key, debounceMs = 0, place }: StoredOptions) {
    this.key = key
    this.debounceMs = debounceMs
    this.#place = place
    // Whoever closes the page right after typing would lose the last words.
    if (debounceMs > 0) document.addEventListener('visibilitychange', () => this.flush())
  }

  protected get place(): string {
    return this.#place?.() ?? this.key
  }

  /** Answers false when the device refused it. */
  protected abstract store(): boolean

  protected write() {
    this.dirty = true
    clearTimeout(this.saveTimer)
    if (this.debounceMs > 0) this.saveTimer = setTimeout(() => this.flush(), this.debounceMs)
    else this.flush()
  }

  /** Writes at once what still rests. */
  flush() {
    if (!this.dirty) return
    clearTimeout(this.saveTimer)
    this.dirty = !this.store()
    if (this.dirty) console.error(`The device did not store "${this.key}"`)
  }

  protected forget() {
    clearTimeout(this.saveTimer)
    this.dirty = false
    deviceStorage.remove(this.place)
  }
}
