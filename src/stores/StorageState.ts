import { makeObservable, observable } from 'mobx'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { safeParse } from '../platform/safeParse.ts'
import { type StoredOptions, StoredState } from './StoredState.ts'

interface StorageStateOptions<Value> extends StoredOptions {
  /** Holds while the device has stored nothing. */
  default: Value
  /** Puts every value that is saved into bounds. */
  validate?: (value: Value) => Value
}

/** A value that the device remembers. */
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
    this.value = safeParse(deviceStorage.get(this.place) ?? 'null') ?? this.default
    return this.value
  }

  /** Without a value, writes the current one: it may have been changed inside. */
  save(value?: Value) {
    if (value !== undefined) this.value = this.validate ? this.validate(value) : value
    this.write()
  }

  setValue(value: Value) {
    this.save(value)
  }

  clear() {
    this.forget()
    this.value = this.default
  }

  protected store() {
    return deviceStorage.set(this.place, JSON.stringify(this.value))
  }
}
