import { expect, test } from 'vitest'
import { parseWholeNote } from '../surface/longNotes/UnparsedText.ts'
import { openNote, storedNote } from '../testNote.ts'

test.each([
  ['numbers', (index: number) => `${index + 1}. item`],
  ['tasks', () => '- [ ] item'],
])('a list of 1,200 %s takes a new item, and undo removes it', (_, item) => {
  const note = Array.from({ length: 1200 }, (_, index) => item(index)).join('\n')
  const editor = openNote(note)
  parseWholeNote(editor)
  editor.tf.select([0], { edge: 'end' })
  editor.tf.insertBreak()
  expect(storedNote(editor).split('\n').at(-1)).toBe(item(1200))
  editor.undo()
  expect(storedNote(editor)).toBe(note)
})
