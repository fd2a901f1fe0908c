import { makeObservable, observable } from 'mobx'

/** A flag of its own, so that a screen can watch it without watching what it belongs to. */
export class BooleanState {
  value: boolean

  constructor(value = false) {
    this.value = value
    makeObservable(this, { value: observable })
  }

  setValue(value: boolean) {
    this.value = value
  }
}
