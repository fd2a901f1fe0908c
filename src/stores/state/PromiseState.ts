import { makeObservable, observable, when } from 'mobx'
import { event } from '../../transport/event.ts'
import { type CallOptions, CallState } from './CallState.ts'

interface PromiseStateOptions<Args extends unknown[], Value> extends CallOptions {
  function: (...args: Args) => Promise<Value>
  defaultValue?: Value | null
  /** Event that is emitted after every call. */
  eventKey?: 'upsertNote'
}

/** The observable result of an asynchronous function: that of the last successful call. */
export class PromiseState<Args extends unknown[], Value> extends CallState {
  readonly sid = 'PromiseState'
  function: (...args: Args) => Promise<Value>
  defaultValue: Value | null
  value: Value | null
  eventKey: 'upsertNote' | undefined
  /** Settles with the last queued call. */
  #queue: Promise<unknown> = Promise.resolve()

  constructor(options: PromiseStateOptions<Args, Value>) {
    super(options)
    this.function = options.function
    this.defaultValue = options.defaultValue ?? null
    this.value = this.defaultValue || null
    this.eventKey = options.eventKey
    makeObservable(this, { value: observable })
  }

  /** Returns undefined if the call was skipped, or its error was shown. */
  async call(...args: Args): Promise<Value | undefined> {
    if (this.isLocked) return undefined
    try {
      return await this.run(async () => {
        const value = await this.function(...args)
        this.value = value
        this.showSuccess(value)
        return value
      })
    } finally {
      if (this.eventKey) event.emit(this.eventKey, this.value)
    }
  }

  /**
   * For calls that must not be skipped. They run one after the other: if an older save finished last, its text would
   * replace the newer one.
   */
  enqueue(...args: Args): Promise<Value | undefined> {
    const result = this.#queue.then(async () => {
      while (this.isLocked) await when(() => !this.isLocked)
      return this.call(...args)
    })
    this.#queue = result.catch(() => {})
    return result
  }

  setValue(value: Value | null) {
    this.value = value
  }
}
