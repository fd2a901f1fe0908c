import { expect, test, vi } from 'vitest'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { DialogStandaloneStore } from '../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { confirmSignOut } from './confirmSignOut.tsx'

test('signing out asks when notes wait for a connection', async () => {
  expect(await confirmSignOut()).toBe(true)
  RootStore.Get(QuenzoStore).queueOfflineNote({ content: 'Beans' })
  const answer = confirmSignOut()
  await vi.waitFor(() => expect(RootStore.Get(DialogStandaloneStore).isOpen).toBe(true))
  DialogStandaloneStore.close()
  expect(await answer).toBe(false)
})
