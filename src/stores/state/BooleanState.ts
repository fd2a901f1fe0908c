import { makeObservable, observable } from 'mobx'

/** An observable flag that components can observe without its owner. */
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
