import { renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useQuietMoment } from './useQuietMoment.ts'

test.each([
  ['at once', '<button></button>', 1],
  ['after a pause in a text', '<textarea></textarea>', 0],
])('a new form is celebrated %s', (_, page, countAtOnce) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  document.body.innerHTML = page
  document.body.querySelector<HTMLElement>('*')?.focus()
  const celebrate = vi.fn()
  renderHook(() => useQuietMoment(true, celebrate))
  expect(celebrate).toHaveBeenCalledTimes(countAtOnce)
  vi.advanceTimersByTime(3000)
  expect(celebrate).toHaveBeenCalledOnce()
})
