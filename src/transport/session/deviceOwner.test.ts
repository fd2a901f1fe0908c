import { beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => localStorage.clear())

/** Each page load has its own modules; only the device's storage is shared. */
async function openPage(userId: string) {
  vi.resetModules()
  const { adoptDevice, owned, ownsDevice } = await import('./deviceOwner.ts')
  const { StorageListState } = await import('../../stores/state/StorageListState.ts')
  const { StorageState } = await import('../../stores/state/StorageState.ts')
  adoptDevice(userId)
  return {
    notes: new StorageListState<string>(owned('offlineNotes')),
    draft: new StorageState({ ...owned('createModeNote'), default: '' }),
    ownsDevice,
  }
}

test('unsent work is stashed while others use the device', async () => {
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

test("a tab left open writes to its own user's storage, and knows that the device has another owner", async () => {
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

test('on a full device nothing is lost or shown to others, and uploads go on', async () => {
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

test('uploads work in a browser without storage', async () => {
  vi.spyOn(Storage.prototype, 'getItem').mockImplementation(() => {
    throw new DOMException('Refused', 'SecurityError')
  })
  expect((await openPage('ann')).ownsDevice()).toBe(true)
})
