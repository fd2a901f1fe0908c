import { expect, test, vi } from 'vitest'
import { DialogStore } from './DialogStore.ts'
import { RootStore } from './RootStore.ts'

const dialog = RootStore.Get(DialogStore)

test('a dialog ends once, with its own ending', () => {
  const ended = vi.fn()
  DialogStore.show({ title: 'First', onClose: ended })
  DialogStore.close()
  DialogStore.show({ title: 'Second' })
  DialogStore.close()
  expect(ended).toHaveBeenCalledOnce()
})

test('a dialog opened at the end of another one stays open', () => {
  DialogStore.show({ title: 'First', size: 'xl', onClose: () => DialogStore.show({ title: 'Second' }) })
  DialogStore.close()
  expect(dialog).toMatchObject({ isOpen: true, title: 'Second', size: 'md' })
})

test('the next dialog keeps the frame of the last one, not its content nor its movement', () => {
  DialogStore.show({ content: 'Text', transparent: true, noPadding: true, instantEnter: true })
  dialog.close(true)
  expect(dialog).toMatchObject({ isOpen: false, instantExit: true, content: '' })
  DialogStore.show({})
  const kept = { transparent: true, noPadding: false, instantEnter: false, instantExit: false }
  expect(dialog).toMatchObject(kept)
})
