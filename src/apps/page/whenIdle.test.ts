import { expect, onTestFinished, test, vi } from 'vitest'
import { whenIdle } from './whenIdle.ts'

test('an App that people have left goes on until the service is back and has all, but not for ever', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let isCutOff = true
  let isBusy = true
  const onEnd = vi.fn()
  void whenIdle({ isBusy: () => isBusy, isCutOff: () => isCutOff }).then(onEnd)
  await vi.advanceTimersByTimeAsync(120_000)
  isCutOff = false
  await vi.advanceTimersByTimeAsync(20_000)
  expect(onEnd).not.toHaveBeenCalled()
  isBusy = false
  await vi.advanceTimersByTimeAsync(1500)
  expect(onEnd).toHaveBeenCalledOnce()

  isBusy = true
  void whenIdle({ isBusy: () => isBusy, isCutOff: () => isCutOff }).then(onEnd)
  await vi.advanceTimersByTimeAsync(31_000)
  expect(onEnd).toHaveBeenCalledTimes(2)
})
