import { makeObservable, observable } from 'mobx'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { kindOf, type StoredOptions, StoredState } from './StoredState.ts'

interface StorageStateOptions<Value> extends StoredOptions {
  /** The value while nothing is stored. */
  default: Value
  /** Corrects every value before it is saved, such as clamping it. */
  validate?: (value: Value) => Value
}

/** An observable value that is stored on the device. */
export class StorageState<Value> extends StoredState {
  static safeParse = safeParse
  value: Value
  default: Value
  validate: ((value: Value) => Value) | undefined

  constructor(options: StorageStateOptions<Value>) {
    super(options)
    this.default = options.default
    this.validate = options.validate
    this.value = this.default
    makeObservable(this, { value: observable })
    this.load()
  }

  load(): Value {
    this.value = complete(safeParse(deviceStorage.get(this.storageKey) ?? 'null'), this.default)
    return this.value
  }

  /** Without an argument, saves the current value, which may have been mutated. */
  save(value?: Value) {
    if (value !== undefined) this.value = this.validate ? this.validate(value) : value
    this.scheduleWrite()
  }

  setValue(value: Value) {
    this.save(value)
  }

  clear() {
    this.removeFromDevice()
    this.value = this.default
  }

  protected write() {
    return deviceStorage.set(this.storageKey, JSON.stringify(this.value))
  }
}

/**
 * A stored value may be damaged, or older than some of its fields: a list or object takes from the default what is missing
 * or of another kind.
 */
function complete<Value>(stored: ReturnType<typeof safeParse>, initial: Value): Value {
  if (initial === null) return stored
  if (typeof initial !== 'object') return typeof stored === 'object' ? initial : stored
  if (kindOf(stored) !== kindOf(initial)) return initial
  if (Array.isArray(initial)) return stored
  const defaults = new Map<string, unknown>(Object.entries(initial))
  const sound = Object.entries(stored).filter(
    ([name, value]) => !defaults.has(name) || kindOf(value) === kindOf(defaults.get(name)),
  )
  return { ...initial, ...Object.fromEntries(sound) }
}
