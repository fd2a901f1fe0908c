import { makeObservable, observable } from 'mobx'

export class NumberState {
  value: number

  constructor(value = 0) {
    this.value = value
    makeObservable(this, { value: observable })
  }

  setValue(value: number) {
    this.value = value
  }
}
