import { expect, test, vi } from 'vitest'
import { RootStore } from '../../../stores/RootStore.ts'
import { askToConfirm } from './askToConfirm.tsx'
import { DialogStandaloneStore } from './DialogStandaloneStore.tsx'

test('a question that comes while another one is open waits, and both get an answer', async () => {
  const answers = ['Restore the note?', 'Merge the tags?'].map((title) =>
    askToConfirm({ title, content: '', action: 'Yes' }),
  )
  const dialog = RootStore.Get(DialogStandaloneStore)
  expect(dialog.title).toBe('Restore the note?')
  dialog.close()
  await vi.waitFor(() => expect(dialog.title).toBe('Merge the tags?'))
  dialog.close()
  expect(await Promise.all(answers)).toEqual([false, false])
})
