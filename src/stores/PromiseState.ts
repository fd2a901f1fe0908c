import { makeObservable, observable, when } from 'mobx'
import { event } from '../transport/event.ts'
import { type CallOptions, CallState } from './CallState.ts'

interface PromiseStateOptions<Args extends unknown[], Value> extends CallOptions {
  function: (...args: Args) => Promise<Value>
  defaultValue?: Value | null
  /** The message with which every call ends. */
  eventKey?: 'upsertNote'
}

/** One asynchronous value: the result of the last call that succeeded. */
export class PromiseState<Args extends unknown[], Value> extends CallState {
  readonly sid = 'PromiseState'
  function: (...args: Args) => Promise<Value>
  defaultValue: Value | null
  value: Value | null
  eventKey: 'upsertNote' | undefined
  /** A later call must not overtake an earlier one: the older text would stay. */
  #lastTurn: Promise<unknown> = Promise.resolve()

  constructor(options: PromiseStateOptions<Args, Value>) {
    super(options)
    this.function = options.function
    this.defaultValue = options.defaultValue ?? null
    this.value = this.defaultValue || null
    this.eventKey = options.eventKey
    makeObservable(this, { value: observable })
  }

  /** Answers nothing when the call was skipped, or when its failure was shown. */
  async call(...args: Args): Promise<Value | undefined> {
    if (this.isLocked) return undefined
    try {
      return await this.attempt(async () => {
        const value = await this.function(...args)
        this.value = value
        this.announce(value)
        return value
      })
    } finally {
      if (this.eventKey) event.emit(this.eventKey, this.value)
    }
  }

  /** For calls that must not be skipped: each waits until those before it have ended. */
  callInTurn(...args: Args): Promise<Value | undefined> {
    const turn = this.#lastTurn.then(async () => {
      while (this.isLocked) await when(() => !this.isLocked)
      return this.call(...args)
    })
    this.#lastTurn = turn.catch(() => {})
    return turn
  }

  setValue(value: Value | null) {
    this.value = value
  }
}
