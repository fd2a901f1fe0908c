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
