import { expect, test } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'
import { anchorThread } from '../../writing/commenting/threadOperations.ts'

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
