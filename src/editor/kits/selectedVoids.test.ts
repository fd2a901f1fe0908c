import { expect, test } from 'vitest'
import { openNote, storedNote } from '../testNote.ts'

test.each([
  ['ab‸c #tag', [0, 1, 0], 'abxy'],
  ['‸some **bold** words #tag', [0, 3, 0], 'xy'],
  ['ab‸c\n\n---\n\nend', [1, 0], 'ab\n\n---\n\nxy\n\nend'],
  ['start\n\n---\n\na‸b', [1, 0], 'start\n\n---\n\nxyb'],
  ['‸some **bold** words\n\n---\n\nend', [1, 0], 'xy\n\n---\n\nend'],
])('text replaces a selection from %j to the element at %j', (note, path, markdown) => {
  const editor = openNote(note)
  editor.tf.setSelection({ focus: { path, offset: 0 } })
  for (const letter of 'xy') editor.tf.insertText(letter)
  expect(storedNote(editor)).toBe(markdown)
})
