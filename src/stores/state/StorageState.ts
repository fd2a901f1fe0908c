import { makeObservable, observable } from 'mobx'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { type StoredOptions, StoredState } from './StoredState.ts'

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
    this.value = safeParse(deviceStorage.get(this.storageKey) ?? 'null') ?? this.default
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
