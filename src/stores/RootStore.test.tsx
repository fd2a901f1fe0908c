import { act, render, screen } from '@testing-library/react'
import { observer } from 'mobx-react-lite'
import { expect, test } from 'vitest'
import type { Store } from './RootStore.ts'
import { RootStore, rootStore } from './RootStore.ts'

class CounterStore {
  sid = 'CounterStore'
  start: number

  constructor({ start = 0 }: { start?: number }) {
    this.start = start
  }
}

class DisabledStore {
  sid = 'DisabledStore'
  disabled: boolean = true
}

test('creates one store per class and sid', () => {
  const shared = RootStore.Get(CounterStore)
  const other = RootStore.Get(CounterStore, { sid: 'other', args: { start: 5 } })
  expect(RootStore.Get(CounterStore, { args: { start: 7 } })).toBe(shared)
  expect([shared.start, other.start]).toEqual([0, 5])
  expect(rootStore.instance).toMatchObject({ CounterStore: shared, other })
  expect([RootStore.Get(DisabledStore), rootStore.has(DisabledStore)]).toEqual([undefined, false])
})

test('registers the `stores` of a store before calling its `init`', () => {
  const steps: string[] = []
  class PartStore implements Store {
    sid = 'PartStore'
    init = () => steps.push('part')
  }
  class WholeStore implements Store {
    sid = 'WholeStore'
    stores = [new PartStore()]
    onAdded = () => steps.push('added')
    init = () => steps.push(RootStore.Get(WholeStore).sid)
  }
  rootStore.add(new WholeStore())
  rootStore.add(new WholeStore())
  expect(steps).toEqual(['added', 'part', 'WholeStore'])
})

const Counter = observer(() => {
  const local = RootStore.Local(
    () => ({
      count: 0,
      add() {
        this.count += 1
      },
    }),
    { sid: 'Counter' },
  )
  return (
    <button type="button" onClick={local.add}>
      {local.count}
    </button>
  )
})

test('a local store lives as long as its component', () => {
  render(<Counter />)
  act(() => screen.getByRole('button').click())
  act(() => screen.getByRole('button').click())
  expect(screen.getByRole('button').textContent).toBe('2')
  expect(rootStore.instance['Local.Counter']).toMatchObject({ count: 2 })
})
