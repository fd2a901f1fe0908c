import { expect, test } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'
import { anchorThread } from '../../writing/commenting/threadOperations.ts'
import { commentLeaves, removeCommentMarks, threadKey } from './commentMarks.ts'

test.each([' delta', 'delta', 'del', 'elt'])('redo brings back words with a comment on %j', (words) => {
  const editor = openNote('one‸')
  for (const letter of ' delta') editor.tf.insertText(letter)
  anchorThread(editor, { id: 'a', anchorText: words, anchor: null })
  for (let round = 0; round < 2; round++) {
    editor.undo()
    expect(storedNote(editor)).toBe('one')
    editor.redo()
    expect(storedNote(editor)).toBe('one delta')
  }
})

test('undo and redo change the text around a comment, and never the comment', () => {
  const editor = openNote('one ‸two\n\nthree ‸four')
  const commented = () => commentLeaves(editor, () => true).map(([{ text }]) => text)
  editor.tf.deleteFragment()
  for (const word of ['one', 'four']) anchorThread(editor, { id: word, anchorText: word, anchor: null })
  for (let round = 0; round < 2; round++) {
    editor.undo()
    expect([storedNote(editor), commented()]).toEqual(['one two\n\nthree four', ['one', 'four']])
    editor.redo()
    expect([storedNote(editor), commented()]).toEqual(['one four', ['one', 'four']])
  }
  removeCommentMarks(editor, [threadKey('four')])
  editor.undo()
  expect([storedNote(editor), commented()]).toEqual(['one two\n\nthree four', ['one']])
})
