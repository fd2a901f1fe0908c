import { expect, test, vi } from 'vitest'
import { DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { showSecret } from './showSecret.ts'

test('a secret that arrives late waits until the note opened since is closed, and can be closed by its buttons only', async () => {
  const dialog = RootStore.Get(DialogStore)
  DialogStore.show({ title: 'Edit note' })
  showSecret({ title: 'Token' })
  expect(dialog.title).toBe('Edit note')
  DialogStore.close()
  await vi.waitFor(() => expect(dialog).toMatchObject({ isOpen: true, title: 'Token' }))
  expect(dialog).toMatchObject({ preventClose: true, isDismissable: false })
  DialogStore.close()
  DialogStore.show({ title: 'Password' })
  expect(dialog).toMatchObject({ isOpen: true, preventClose: false, isDismissable: true })
})
