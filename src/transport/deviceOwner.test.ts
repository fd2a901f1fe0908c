import { beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => localStorage.clear())

/** Every page load has modules of its own; only the device is shared. */
async function openPage(userId: string) {
  vi.resetModules()
  const { adoptDevice, owned, ownsDevice } = await import('./deviceOwner.ts')
  const { StorageListState } = await import('../stores/StorageListState.ts')
  const { StorageState } = await import('../stores/StorageState.ts')
  adoptDevice(userId)
  return {
    notes: new StorageListState<string>(owned('offlineNotes')),
    draft: new StorageState({ ...owned('createModeNote'), default: '' }),
    ownsDevice,
  }
}

test('what someone wrote waits for them while others use the device', async () => {
  const ann = await openPage('ann')
  ann.notes.push('from Ann')
  ann.draft.save('Dear')

  const ben = await openPage('ben')
  expect([ben.notes.list, ben.draft.value]).toEqual([[], ''])
  ben.notes.push('from Ben')

  const annAgain = await openPage('ann')
  expect([annAgain.notes.list, annAgain.draft.value]).toEqual([['from Ann'], 'Dear'])
  expect((await openPage('ben')).notes.list).toEqual(['from Ben'])
})

test('a page left open writes to its own user, and knows that the device is no longer theirs', async () => {
  const ann = await openPage('ann')
  ann.notes.push('before')
  const ben = await openPage('ben')
  expect([ann.ownsDevice(), ben.ownsDevice()]).toEqual([false, true])

  ann.notes.push('after')
  ann.draft.save('still typing')
  ben.notes.push('from Ben')
  ben.draft.clear()

  expect((await openPage('ben')).notes.list).toEqual(['from Ben'])
  const annAgain = await openPage('ann')
  expect([annAgain.notes.list, annAgain.draft.value]).toEqual([['before', 'after'], 'still typing'])
  expect(ann.ownsDevice()).toBe(true)
})

test('on a full device nothing is lost, shown to others or kept from being sent', async () => {
  const ann = await openPage('ann')
  ann.notes.push('from Ann')
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation((key, value) => {
    if (key !== 'offlineNotes') throw new DOMException('Full', 'QuotaExceededError')
    localStorage[key] = value
  })
  const ben = await openPage('ben')
  expect([ben.notes.list, ben.ownsDevice()]).toEqual([[], true])
  full.mockRestore()
  expect((await openPage('ann')).notes.list).toEqual(['from Ann'])
})

test('a browser that stores nothing still lets its user send', async () => {
  vi.spyOn(Storage.prototype, 'getItem').mockImplementation(() => {
    throw new DOMException('Refused', 'SecurityError')
  })
  expect((await openPage('ann')).ownsDevice()).toBe(true)
})
