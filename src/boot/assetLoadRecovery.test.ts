import { expect, test, vi } from 'vitest'
import { screenCodeFailed } from '../ui/loadScreenCode.ts'
import { installAssetLoadRecovery } from './assetLoadRecovery.ts'

/** A tab with several page loads. */
function openTab({ isStorageFull = false } = {}) {
  const stored = new Map<string, string>()
  const tab = { time: 1_000_000, reloads: 0, isReload: false, isOnline: true }
  const loadPage = () => {
    const target = new EventTarget()
    installAssetLoadRecovery({
      addEventListener: (type, listener) => target.addEventListener(type, listener),
      removeEventListener: vi.fn(),
      storage: {
        get: (key) => stored.get(key) ?? null,
        set: (key, value) => !isStorageFull && Boolean(stored.set(key, value)),
      },
      reload: () => {
        tab.reloads += 1
        tab.isReload = true
      },
      isReload: () => tab.isReload,
      isOnline: () => tab.isOnline,
      now: () => tab.time,
    })
    /** Returns whether the failure reaches the error screen. */
    return () => target.dispatchEvent(new Event(screenCodeFailed, { cancelable: true }))
  }
  return { tab, loadPage }
}

test('a failed load reloads the page once, and again only after half a minute', () => {
  const { tab, loadPage } = openTab()
  const failFirst = loadPage()
  expect([failFirst(), failFirst()]).toEqual([false, false])
  expect(tab.reloads).toBe(1)

  tab.time += 29_000
  expect(loadPage()()).toBe(true)
  expect(tab.reloads).toBe(1)

  tab.time += 2_000
  expect(loadPage()()).toBe(false)
  expect(tab.reloads).toBe(2)
})

test('a tab without storage also reloads only once', () => {
  const { tab, loadPage } = openTab({ isStorageFull: true })
  expect(loadPage()()).toBe(false)
  expect(loadPage()()).toBe(true)
  expect(tab.reloads).toBe(1)
})

test('does not reload while offline', () => {
  const { tab, loadPage } = openTab()
  tab.isOnline = false
  expect(loadPage()()).toBe(true)
  expect(tab.reloads).toBe(0)
})
