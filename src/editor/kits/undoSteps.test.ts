import { expect, test, vi } from 'vitest'
import { openNote, storedNote } from '../testNote.ts'

test('undo takes back what was typed since the last pause, and reaches the beginning in small steps after any number of them', () => {
  const now = vi.spyOn(performance, 'now')
  const editor = openNote('start‸')
  for (let word = 1; word <= 150; word++) {
    now.mockReturnValue(word * 5000)
    for (const letter of ` w${word}`) editor.tf.insertText(letter)
  }
  const end = storedNote(editor)
  editor.tf.undo()
  expect(storedNote(editor)).toBe(end.replace(' w150', ''))
  let left = 149
  while (editor.history.undos.length > 0) {
    editor.tf.undo()
    const words = storedNote(editor).split(' ').length - 1
    expect(left - words).toBeLessThan(5)
    left = words
  }
  expect(storedNote(editor)).toBe('start')
  while (editor.history.redos.length > 0) editor.tf.redo()
  expect(storedNote(editor)).toBe(end)
})
