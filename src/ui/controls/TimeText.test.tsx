import { act, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { TimeText } from './TimeText.tsx'

test('a relative time goes on while the page is open, and a date costs no timer', () => {
  vi.useFakeTimers({ now: new Date(2026, 5, 1, 12) })
  const { container } = render(<TimeText time={new Date(2026, 5, 1, 11, 59, 50)} />)
  expect(container.textContent).toBe('10 seconds ago')
  act(() => vi.advanceTimersByTime(9 * 60 * 60 * 1000))
  expect(container.textContent).toBe('9 hours ago')
  vi.clearAllTimers()
  render(<TimeText time={new Date(2026, 5, 1)} timeFormat="YYYY-MM-DD" />)
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})
