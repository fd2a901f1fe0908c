import { expect, test } from 'vitest'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { copyUnsent, restoreUnsent } from './unsentCopy.ts'

const [begun, sent] = ['createModeNote:ann:window', 'sentNotes:ann:window']

test('what a crash takes from localStorage comes back, and what was sent before it does not', async () => {
  await restoreUnsent()
  deviceStorage.set(sent, 'Milk')
  await copyUnsent()
  const onDisk = { ...localStorage }
  deviceStorage.remove(sent)
  deviceStorage.set(begun, 'Half a sentence')
  await copyUnsent()

  localStorage.clear()
  for (const [key, text] of Object.entries(onDisk)) localStorage.setItem(key, text)
  await Promise.all([restoreUnsent(), restoreUnsent()])
  expect([deviceStorage.get(begun), deviceStorage.get(sent)]).toEqual(['Half a sentence', null])

  // Without a crash, storage is newer than its copy.
  deviceStorage.set(begun, 'A whole sentence')
  await restoreUnsent()
  expect(deviceStorage.get(begun)).toBe('A whole sentence')
})
