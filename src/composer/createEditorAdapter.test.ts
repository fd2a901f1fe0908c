import { expect, test } from 'vitest'
import { openNote, storedNote } from '../editor/testNote.ts'
import { createEditorAdapter } from './createEditorAdapter.ts'

test.each([
  ['', 'one\n\ntwo'],
  ['‸', 'one\n\ntwo'],
  ['a\n\nb', 'a\n\nb\n\none\n\ntwo'],
  ['a‸\n\nb', 'a\n\none\n\ntwo\n\nb'],
])('the words of a recording get lines of their own, at the caret or else at the end: %j', (note, stored) => {
  const editor = openNote(note)
  if (!note.includes('‸')) editor.tf.deselect()
  createEditorAdapter(editor, '').insertParagraphs('one\n\n two ')
  expect(storedNote(editor)).toBe(stored)
})

test.each([
  ['‸', 'new'],
  ['- one‸\n- two', '- one\n- new\n- two'],
  ['one‸ two', 'one new two'],
  ['one ‸two', 'one new two'],
  ['‸two', 'new two'],
])('what is inserted at the caret of %j can be kept apart from the words there', (note, stored) => {
  const editor = openNote(note)
  const adapter = createEditorAdapter(editor, '')
  adapter.setApart()
  adapter.insertValue('new')
  expect(storedNote(editor)).toBe(stored)
})
