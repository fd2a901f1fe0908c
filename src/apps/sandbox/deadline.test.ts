import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startDeadline, whileStopped } from './deadline.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a slow answer of the user does not count', () => {
  const onExpire = vi.fn()
  startDeadline(1000, onExpire)
  // The page stands still meanwhile: only its clock goes on.
  whileStopped(() => vi.advanceTimersByTime(900))
  vi.advanceTimersByTime(999)
  expect(onExpire).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(onExpire).toHaveBeenCalledOnce()
})
