import type { TElement } from 'platejs'
import { expect, test, vi } from 'vitest'
import { openNote } from '../testNote.ts'
import { writeInField } from './writeInField.ts'

test('undo takes back what was written in a field since the last pause, and nothing that was changed before', async () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(5000)
  const editor = openNote('![a](/b)')
  editor.tf.setNodes({ width: 200 }, { at: [0] })
  const write = async (text: string) => {
    // The framework ends a step when it tells the changes.
    await Promise.resolve()
    const [picture] = editor.api.node<TElement>([0]) ?? []
    if (picture) writeInField(editor, picture, { caption: [{ text }] })
  }
  for (const text of ['o', 'on', 'one']) await write(text)
  now.mockReturnValue(10_000)
  for (const text of ['one ', 'one t']) await write(text)
  const undone = [editor.children[0]]
  for (let step = 0; step < 2; step++) {
    editor.undo()
    undone.push(editor.children[0])
  }
  expect(undone).toMatchObject(['one t', 'one', 'a'].map((text) => ({ width: 200, caption: [{ text }] })))
})
