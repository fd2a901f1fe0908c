import { render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { onDemand, onMissingCode } from './onDemand.tsx'

const report = vi.fn()

beforeEach(() => {
  report.mockClear()
  onMissingCode(report)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

/** A component whose first download fails. */
function lostOnce() {
  const load = vi.fn(async () => () => <p>Here</p>)
  load.mockRejectedValueOnce(new TypeError('No connection'))
  return onDemand<object>(load)
}

test('what opens without its code closes again with a message, and opens the next time', async () => {
  const Menu = lostOnce()
  const onOpenChange = vi.fn()
  const { rerender } = render(<Menu isOpen onOpenChange={onOpenChange} />)
  await waitFor(() => expect(onOpenChange).toHaveBeenCalledExactlyOnceWith(false))
  expect(report).toHaveBeenCalledOnce()

  rerender(<Menu isOpen={false} onOpenChange={onOpenChange} />)
  rerender(<Menu isOpen onOpenChange={onOpenChange} />)
  expect(await screen.findByText('Here')).toBeDefined()
})

test('a part of the page whose file is gone is reported once, as soon as a reload would help', async () => {
  let isServed = false
  vi.stubGlobal('fetch', async () => new Response(null, { status: isServed ? 200 : 502 }))
  const load = vi.fn(() => Promise.reject(new TypeError('Gone')))
  const Part = onDemand<object>(load)
  render(<Part />)
  const tryAgain = async () => {
    const { length } = load.mock.calls
    await vi.waitFor(() => {
      window.dispatchEvent(new Event('online'))
      expect(load.mock.calls.length).toBeGreaterThan(length)
    })
  }
  for (const _ of [1, 2, 3, 4]) await tryAgain()
  expect(report).not.toHaveBeenCalled()
  isServed = true
  for (const _ of [1, 2, 3]) await tryAgain()
  expect(report).toHaveBeenCalledOnce()
})

test('a part of the page appears by itself when the connection is back', async () => {
  const Part = lostOnce()
  render(<Part />)
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalled())
  window.dispatchEvent(new Event('online'))
  expect(await screen.findByText('Here')).toBeDefined()
  expect(report).not.toHaveBeenCalled()
})
