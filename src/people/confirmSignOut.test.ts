import { expect, test, vi } from 'vitest'
import { deviceStorage } from '../platform/deviceStorage.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { owned } from '../transport/session/deviceOwner.ts'
import { DialogStandaloneStore } from '../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { confirmSignOut } from './confirmSignOut.tsx'

test.each<[string, () => unknown]>([
  ['ticks', () => deviceStorage.set(owned('unsavedTicks').storageKey(), '[{ "id": "list" }]')],
  ['notes', () => RootStore.Get(QuenzoStore).queueOfflineNote({ content: 'Beans' })],
])('signing out asks when %s wait for a connection', async (_, keep) => {
  localStorage.clear()
  expect(await confirmSignOut()).toBe(true)
  keep()
  const answer = confirmSignOut()
  await vi.waitFor(() => expect(RootStore.Get(DialogStandaloneStore).isOpen).toBe(true))
  DialogStandaloneStore.close()
  expect(await answer).toBe(false)
})
