import { expect, test, vi } from 'vitest'

test('words that another window has written over are stored again, unless their writer signs out', async () => {
  localStorage.clear()
  const locks = { query: async () => ({}), request: async () => {} }
  Object.defineProperty(navigator, 'locks', { configurable: true, value: locks })
  vi.resetModules()
  const { adoptDevice } = await import('../../transport/session/deviceOwner.ts')
  const { noteDrafts } = await import('./noteDrafts.ts')
  adoptDevice('ann')
  noteDrafts.createContentStorage.save({ content: 'mine' })
  noteDrafts.flushContentDrafts()

  const storeElsewhere = (newValue: string | null) => {
    if (newValue) localStorage.createModeNote = newValue
    else localStorage.removeItem('createModeNote')
    window.dispatchEvent(new StorageEvent('storage', { key: 'createModeNote', newValue }))
    noteDrafts.flushContentDrafts()
    return localStorage.createModeNote
  }
  const stored = storeElsewhere('{"content":"theirs","pages":{"other":"theirs"}}')
  expect(JSON.parse(stored).content).toBe('theirs\n\nmine')
  expect(storeElsewhere(null)).toBeUndefined()
  Reflect.deleteProperty(navigator, 'locks')
})
