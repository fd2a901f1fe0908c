import { expect, test, vi } from 'vitest'
import { DialogState, DialogStore } from './DialogStore.ts'
import { RootStore } from './RootStore.ts'

const dialog = RootStore.Get(DialogStore)

test('closing calls only the `onClose` of the open dialog, once', () => {
  const ended = vi.fn()
  DialogStore.show({ title: 'First', onClose: ended })
  DialogStore.close()
  DialogStore.show({ title: 'Second' })
  DialogStore.close()
  expect(ended).toHaveBeenCalledOnce()
})

test('a dialog opened in the `onClose` of another one stays open', () => {
  DialogStore.show({ title: 'First', size: 'xl', onClose: () => DialogStore.show({ title: 'Second' }) })
  DialogStore.close()
  expect(dialog).toMatchObject({ isOpen: true, title: 'Second', size: 'md' })
})

test('a form that was closed while it was being saved leaves the next dialog open', () => {
  const closeFirst = DialogStore.show({ content: 'Rename tag' })
  const closeSecond = DialogStore.show({ content: 'Edit note' })
  closeFirst()
  expect(dialog.isOpen).toBe(true)
  closeSecond()
  expect(dialog.isOpen).toBe(false)
})

test('questions that wait for a recording to end come one after the other', async () => {
  DialogStore.show({ content: 'Recording', preventClose: true })
  DialogStore.show({ content: 'Restore the note?' })
  DialogStore.show({ content: 'Publish the note?' })
  expect(dialog.content).toBe('Recording')
  for (const content of ['Restore the note?', 'Publish the note?']) {
    DialogStore.close()
    await vi.waitFor(() => expect(dialog).toMatchObject({ isOpen: true, content }))
  }
  DialogStore.close()
})

test('a dialog that comes with a slow answer waits until the one opened since has closed', async () => {
  DialogStore.show({ content: 'Related notes' })
  const open = DialogStore.opener()
  DialogStore.show({ content: 'Edit note' })
  const opening = open({ content: 'Suggested tags' })
  expect(dialog.content).toBe('Edit note')
  DialogStore.close()
  await opening
  expect(dialog).toMatchObject({ isOpen: true, content: 'Suggested tags' })
  DialogStore.close()
})

test('a dialog that comes with a slow answer does not open behind a recording', async () => {
  class DialogAbove extends DialogState {
    protected readonly alsoResetOnClose = {}
  }
  const above = new DialogAbove()
  const open = DialogStore.opener()
  above.show({ content: 'Recording' })
  const opening = open({ content: 'Suggested tags' })
  await new Promise((resolve) => setTimeout(resolve))
  expect(dialog.isOpen).toBe(false)
  above.close()
  await opening
  expect(dialog).toMatchObject({ isOpen: true, content: 'Suggested tags' })
  DialogStore.close()
})

test('the next dialog keeps the look of the last one, but not its content and animations', () => {
  DialogStore.show({ content: 'Text', transparent: true, noPadding: true, instantEnter: true })
  dialog.close(true)
  expect(dialog).toMatchObject({ isOpen: false, instantExit: true, content: '' })
  DialogStore.show({})
  const kept = { transparent: true, noPadding: false, instantEnter: false, instantExit: false }
  expect(dialog).toMatchObject(kept)
})
