import { expect, test, vi } from 'vitest'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { copyUnsent, restoreUnsent } from './unsentCopy.ts'

const [begun, sent] = ['createModeNote:ann:window', 'sentNotes:ann:window']

/** Leaves what Chromium had written by then. */
function crash(onDisk: Record<string, string>) {
  localStorage.clear()
  for (const [key, text] of Object.entries(onDisk)) localStorage.setItem(key, text)
}

test('what a crash takes from localStorage comes back, and what was sent before it does not', async () => {
  await restoreUnsent()
  deviceStorage.set(sent, 'Milk')
  await copyUnsent()
  const onDisk = { ...localStorage }
  deviceStorage.remove(sent)
  deviceStorage.set(begun, 'Half a sentence')
  await copyUnsent()

  crash(onDisk)
  await Promise.all([restoreUnsent(), restoreUnsent()])
  expect([deviceStorage.get(begun), deviceStorage.get(sent)]).toEqual(['Half a sentence', null])

  // Without a crash, storage is newer than its copy.
  deviceStorage.set(begun, 'A whole sentence')
  await restoreUnsent()
  expect(deviceStorage.get(begun)).toBe('A whole sentence')
})

test('words written after a start without the database are not replaced by those that a crash took before', async () => {
  await restoreUnsent()
  const onDisk = { ...localStorage }
  for (const text of ['Half', 'Half a', 'Half a sentence']) {
    deviceStorage.set(begun, text)
    await copyUnsent()
  }
  crash(onDisk)

  const noDatabase = () => {
    throw new Error('No answer')
  }
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(noDatabase)
  vi.spyOn(console, 'warn').mockReturnValue()
  await restoreUnsent(Promise.resolve(undefined))
  deviceStorage.set(begun, 'Another one')
  await copyUnsent()
  put.mockRestore()
  await restoreUnsent()
  expect(deviceStorage.get(begun)).toBe('Another one')
})

test('a database that answers late gives back the words that nobody has written over, and keeps them until then', async () => {
  const [lost, offline, left] = ['createModeNote:ann:lost', 'offlineNotes', 'createModeNote:ann:left']
  const notes = (...ids: number[]) => JSON.stringify(ids.map((id) => ({ id })))
  await restoreUnsent()
  deviceStorage.set('quenzoDeviceOwner', 'ann')
  deviceStorage.set(left, 'Taken over')
  deviceStorage.set(offline, notes(1, 2))
  await copyUnsent()
  const onDisk = { ...localStorage }
  deviceStorage.set(lost, 'Half a sentence')
  deviceStorage.set(offline, notes(1, 2, 3))
  await copyUnsent()

  crash(onDisk)
  await restoreUnsent(Promise.resolve(undefined))
  // The start of the page.
  deviceStorage.set('quenzoDeviceOwner', 'ann')
  deviceStorage.remove(left)
  // Uploaded meanwhile.
  deviceStorage.set(offline, notes(2))
  await copyUnsent()
  const words = () => [lost, offline, left].map(deviceStorage.get)
  expect(words()).toEqual(['Half a sentence', notes(2, 3), null])
  crash({})
  await restoreUnsent()
  expect(words()).toEqual(['Half a sentence', notes(2, 3), null])
})
