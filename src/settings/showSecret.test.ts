import { expect, test } from 'vitest'
import { DialogStore } from '../stores/DialogStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { showSecret } from './showSecret.ts'

test('the dialog after a secret can be dismissed again', () => {
  const dialog = RootStore.Get(DialogStore)
  showSecret({ title: 'Token' })
  expect(dialog).toMatchObject({ isOpen: true, preventClose: true, isDismissable: false })
  DialogStore.close()
  DialogStore.show({ title: 'Password' })
  expect(dialog).toMatchObject({ isOpen: true, preventClose: false, isDismissable: true })
})

test('a secret that arrives late waits until the note opened since is closed', () => {
  const dialog = RootStore.Get(DialogStore)
  DialogStore.show({ title: 'Edit note' })
  showSecret({ title: 'Token' })
  expect(dialog.title).toBe('Edit note')
  DialogStore.close()
  expect(dialog).toMatchObject({ isOpen: true, title: 'Token', preventClose: true })
  DialogStore.close()
})
