import type { TElement } from 'platejs'
import { expect, test } from 'vitest'
import { openNote } from '../testNote.ts'
import { writeInField } from './writeInField.ts'

test('undo takes back all that was written in a field, and nothing that was changed before', async () => {
  const editor = openNote('![a](/b)')
  editor.tf.setNodes({ width: 200 }, { at: [0] })
  for (const text of ['o', 'on', 'one']) {
    // The framework ends a step when it tells the changes.
    await Promise.resolve()
    const [picture] = editor.api.node<TElement>([0]) ?? []
    if (picture) writeInField(editor, picture, { caption: [{ text }] })
  }
  expect(editor.children[0]).toMatchObject({ width: 200, caption: [{ text: 'one' }] })
  editor.undo()
  expect(editor.children[0]).toMatchObject({ width: 200, caption: [{ text: 'a' }] })
})
