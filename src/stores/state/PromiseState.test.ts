import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { event } from '../../transport/event.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { online } from './online.ts'
import { PromisePageState, pageSizeState } from './PromisePageState.ts'
import { PromiseState } from './PromiseState.ts'

const toast = RootStore.Get(ToastPlugin)
const signedOut = vi.fn()

beforeEach(() => {
  for (const method of ['success', 'error', 'remove'] as const) vi.spyOn(toast, method).mockReturnValue()
  event.on('user:signout', signedOut)
  pageSizeState.save(2)
})

afterEach(() => {
  signedOut.mockReset()
  online.setValue(true)
  window.quenzoDesktop = undefined
})

/** An asynchronous function whose calls are resolved with `answer`. */
function deferred<Value>() {
  const answers: ((value: Value) => void)[] = []
  const work = vi.fn((_query?: unknown) => new Promise<Value>((resolve) => answers.push(resolve)))
  return { work, answer: (value: Value) => answers.shift()?.(value) }
}

test('queued calls run in order, after the running one', async () => {
  const { work, answer } = deferred<string>()
  const state = new PromiseState({ function: work })
  const calls = [state.call('a'), state.enqueue('b'), state.enqueue('c')]
  for (const [count, value] of ['a', 'b', 'c'].entries()) {
    await vi.waitFor(() => expect(work).toHaveBeenCalledTimes(count + 1))
    expect(work).toHaveBeenLastCalledWith(value)
    answer(value.toUpperCase())
  }
  expect(await Promise.all(calls)).toEqual(['A', 'B', 'C'])
})

const failing = (message: string) => () => Promise.reject(new Error(message))

test('runs one call at a time', async () => {
  const { work, answer } = deferred<string>()
  const state = new PromiseState({ function: work, successMsg: 'Saved' })
  const first = state.call()
  expect([state.loading.value, await state.call()]).toEqual([true, undefined])
  answer('one')
  expect(await first).toBe('one')
  expect([work.mock.calls.length, state.value, state.loading.value]).toEqual([1, 'one', false])
  expect(toast.success).toHaveBeenCalledExactlyOnceWith('Saved')
})

test.each([
  { options: {}, message: 'No room', shown: 1, out: 0 },
  { options: {}, message: 'Unauthorized: no session', shown: 0, out: 1 },
  { options: { autoAuthRedirect: false }, message: 'Unauthorized', shown: 0, out: 0 },
])(
  '"$message" with $options shows $shown errors, signs out $out times',
  async ({ options, message, shown, out }) => {
    const state = new PromiseState({ function: failing(message), defaultValue: 'before', ...options })
    expect(await state.call()).toBeUndefined()
    expect([state.value, state.loading.value]).toEqual(['before', false])
    expect(toast.error).toHaveBeenCalledTimes(shown)
    expect(signedOut).toHaveBeenCalledTimes(out)
    expect(toast.remove).toHaveBeenCalledTimes(shown ? 0 : 1)
  },
)

test('throws errors while offline and without alerts', async () => {
  const quiet = new PromiseState({ function: failing('No room'), autoAlert: false })
  await expect(quiet.call()).rejects.toThrow('No room')
  window.dispatchEvent(new Event('offline'))
  await expect(new PromiseState({ function: failing('No way') }).call()).rejects.toThrow('No way')
  expect(toast.error).not.toHaveBeenCalled()
})

test('shows no errors in a desktop application without a service', async () => {
  window.quenzoDesktop = { platform: 'linux', signIn: async () => ({ ok: true }) }
  const state = new PromiseState({ function: failing('Failed to fetch') })
  await state.call()
  expect(state.errMsg).toBe('Failed to fetch')
  expect(toast.error).not.toHaveBeenCalled()
})

test('emits its event after every call', async () => {
  const listener = vi.fn()
  event.on('upsertNote', listener)
  const state = new PromiseState({
    function: failing('No'),
    defaultValue: 'last note',
    eventKey: 'upsertNote',
  })
  await state.call()
  expect(listener).toHaveBeenCalledExactlyOnceWith('last note')
})

const items = (...ids: number[]) => ids.map((id) => ({ id }))

test.each([
  { pages: [[]], value: null, isLoadAll: true },
  {
    pages: [
      [1, 2],
      [1, 2],
    ],
    value: [1, 2],
    isLoadAll: false,
  },
  {
    pages: [
      [1, 2],
      [2, 3, 4],
    ],
    value: [1, 2, 3, 4],
    isLoadAll: false,
  },
  { pages: [[1, 2], [3], [4]], value: [1, 2, 3], isLoadAll: true },
  { pages: [[1, 2], []], value: [1, 2], isLoadAll: true },
])('pages $pages of two make $value', async ({ pages, value, isLoadAll }) => {
  const list = new PromisePageState({ function: async ({ page }) => items(...(pages[page - 1] ?? [])) })
  await list.call()
  for (const _ of pages.slice(1)) await list.callNextPage()
  expect([list.value, list.isLoadAll, list.isEmpty]).toEqual([value && items(...value), isLoadAll, !value])
})

test('retries a page that failed', async () => {
  let isBroken = true
  const list = new PromisePageState({
    function: async ({ page }) => {
      if (page === 2 && isBroken) throw new Error('Once')
      return items(page * 2, page * 2 + 1)
    },
  })
  await list.call()
  await list.callNextPage()
  isBroken = false
  await list.callNextPage()
  expect(list.value).toEqual(items(2, 3, 4, 5))
})

test('of several queries that wait for the running one, only the last is sent', async () => {
  const { work, answer } = deferred<{ id: number }[]>()
  const list = new PromisePageState<{ id: number }, { text: string }>({ function: work })
  const all = ['a', 'ab', 'abc'].map((text) => list.resetAndCall({ text }))
  answer(items(1))
  await vi.waitFor(() => expect(work).toHaveBeenCalledTimes(2))
  answer(items(3))
  await Promise.all(all)
  expect(work).toHaveBeenLastCalledWith({ text: 'abc', page: 1, size: 2 })
  expect(list.value).toEqual(items(3))
})
