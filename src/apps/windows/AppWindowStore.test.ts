import { afterEach, expect, test, vi } from 'vitest'
import { appWindows } from './AppWindowStore.ts'

afterEach(() => {
  vi.useRealTimers()
  appWindows.close('app')
})

const comesUp = () => appWindows.report('app', { minimized: false, playing: false, label: '' })

test.each([
  ['closes a window that comes up at once', 0, () => {}, undefined],
  ['minimises one that comes up later, like a timer', 11_000, () => {}, 'minimised'],
  ['minimises one that the user has opened', 0, () => appWindows.show('app'), 'minimised'],
])('after Back, the next one %s', (_, pause, open, state) => {
  vi.useFakeTimers()
  appWindows.show('app')
  comesUp()
  appWindows.goBack('app')
  expect(appWindows.front).toBeUndefined()
  vi.advanceTimersByTime(pause)
  open()
  comesUp()
  appWindows.goBack('app')
  expect(appWindows.open.has('app') ? 'minimised' : undefined).toBe(state)
  expect(appWindows.front).toBeUndefined()
})
