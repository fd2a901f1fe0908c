import { beforeEach, expect, test, vi } from 'vitest'
import { event } from '../../transport/event.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { QuenzoStore } from './QuenzoStore.ts'
import { runWithToast } from './runWithToast.ts'

const toast = RootStore.Get(ToastPlugin)
const store = RootStore.Get(QuenzoStore)

beforeEach(() => {
  for (const method of ['success', 'error', 'remove'] as const) vi.spyOn(toast, method).mockReturnValue()
  store.updateTicker = 0
})

const succeeding = () => Promise.resolve('done')
const failing = (message: string) => () => Promise.reject(new Error(message))

test.each([
  { request: succeeding, autoAlert: false, answer: 'done', errors: [], changes: 1 },
  { request: failing('No room'), autoAlert: true, answer: undefined, errors: [['No room']], changes: 1 },
  { request: failing('No room'), autoAlert: false, answer: undefined, errors: [['No room']], changes: 0 },
])(
  'with autoAlert $autoAlert shows $errors and increments the ticker by $changes',
  async ({ request, autoAlert, answer, errors, changes }) => {
    expect(await runWithToast(request(), { autoAlert })).toBe(answer)
    expect(vi.mocked(toast.error).mock.calls).toEqual(errors)
    expect(store.updateTicker).toBe(changes)
  },
)

test('an ended session opens the sign-in screen, without a toast', async () => {
  const signedOut = vi.fn()
  event.on('user:signout', signedOut)
  await runWithToast(failing('Unauthorized')(), { autoAlert: false })
  expect(signedOut).toHaveBeenCalledOnce()
  expect(toast.error).not.toHaveBeenCalled()
})
