import { afterEach, expect, test } from 'vitest'
import { windowMode } from './windowMode.ts'

afterEach(() => {
  delete window.quenzoDesktop
})

test.each([
  ['/quicktool', 'quicktool'],
  ['/desktop-companion', 'desktop-companion'],
  ['/desktop-app-window', 'desktop-app-window'],
  ['/notes', 'main'],
])('%s is a window of its own in the desktop application alone', (path, mode) => {
  expect(windowMode(path)).toBe('main')
  window.quenzoDesktop = { platform: 'linux', signIn: async () => ({ ok: true }) }
  expect(windowMode(path)).toBe(mode)
})
