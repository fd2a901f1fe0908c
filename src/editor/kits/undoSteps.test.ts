import { expect, test, vi } from 'vitest'
import { openNote, storedNote } from '../testNote.ts'

test('undo takes back what was typed since the last pause, and reaches the beginning after any number of them', () => {
  const now = vi.spyOn(performance, 'now')
  const editor = openNote('start‸')
  for (let word = 1; word <= 150; word++) {
    now.mockReturnValue(word * 5000)
    for (const letter of ` w${word}`) editor.tf.insertText(letter)
  }
  const end = storedNote(editor)
  editor.tf.undo()
  expect(storedNote(editor)).toBe(end.replace(' w150', ''))
  for (let step = 0; step < 100; step++) editor.tf.undo()
  expect(storedNote(editor)).toBe('start')
  for (let step = 0; step < 101; step++) editor.tf.redo()
  expect(storedNote(editor)).toBe(end)
})
