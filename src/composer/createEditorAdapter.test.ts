import { expect, test } from 'vitest'
import { toEditorFiles } from '../attachments/toEditorFiles.ts'
import { decideSuggestions } from '../editor/marks/suggestions/recordSuggestions.ts'
import { SuggestionPlugin } from '../editor/marks/suggestions/SuggestionPlugin.ts'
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
  ['‸', 'new', 'new!'],
  ['‸', 'So \\(a^2\\)', 'So $a^2$!'],
  ['‸', 'Between <style> and </style>', 'Between \\<style> and \\</style>!'],
  ['- one‸\n- two', 'new', '- one\n- new!\n- two'],
  ['one‸ two', '**new** word', 'one **new** word! two'],
  ['one ‸two', 'new', 'one new! two'],
  ['‸two', 'new', 'new! two'],
  ['one‸ two', '- new\n- newer', 'one two\n\n- new\n- newer\n\n!'],
  ['one‸ two\n\nthree', '- new\n- newer', 'one two\n\n- new\n- newer!\n\nthree'],
  ['> one‸\n>\n> two', '# new', '> one\n>\n> # new!\n>\n> two'],
  ['| a‸ | b |\n| --- | --- |', '# new', '| a<br/>new<br/>! | b |\n| --- | --- |'],
  ['one‸', '![new](https://x.example/?q=one)', 'one\n\n[new](https://x.example/?q=one)!'],
])(
  'at the caret of %j, the answer %j is inserted as people saw it, and writing goes on behind it',
  (note, answer, stored) => {
    const editor = openNote(note)
    createEditorAdapter(editor, '').insertAnswer(answer)
    editor.tf.insertText('!')
    expect(storedNote(editor)).toBe(stored)
  },
)

test.each([
  ['‸', ' Two', '<img src="/a.png" width="72%" />\n\nOne Two'],
  ['Before‸', '', 'Before\n\n<img src="/a.png" width="72%" />\n\nOne'],
])('a picture that arrives while people write on stands where it was pasted: %j', (note, more, stored) => {
  const editor = openNote(note)
  const adapter = createEditorAdapter(editor, '')
  const insertFiles = adapter.keepPlace()
  if (note.length > 1) editor.tf.insertBreak()
  editor.tf.insertText('One')
  insertFiles(toEditorFiles([{ name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }]))
  editor.tf.insertText(more)
  expect(storedNote(editor)).toBe(stored)
})

test.each([
  ['| ‸a | b‸ |\n| --- | --- |', ['a', 'b']],
  ['```\none ‸two‸\n```', ['one two']],
])('a picture that is inserted while cells or code are selected deletes none of them: %j', (note, left) => {
  const editor = openNote(note)
  const files = toEditorFiles([{ name: 'a.png', path: '/a.png', type: 'image/png', size: 1 }])
  createEditorAdapter(editor, '').insertFiles(files)
  for (const text of ['/a.png', ...left]) expect(storedNote(editor)).toContain(text)
})

test('a note that was sent while changes are only suggested leaves the composer', () => {
  const editor = openNote('One‸')
  editor.setOption(SuggestionPlugin, 'isSuggesting', true)
  const adapter = createEditorAdapter(editor, 'One')
  adapter.setValue('')
  expect(adapter.getSuggested()).toBeUndefined()
})

test.each([
  ['', 'One'],
  ['Two', 'One\n\nTwo'],
])('suggestions in a note that returns stay open, before the words %j', async (words, rejected) => {
  const closed = openNote('One‸')
  await null
  closed.setOption(SuggestionPlugin, 'isSuggesting', true)
  closed.tf.insertText(' more')
  await null
  const suggested = createEditorAdapter(closed, 'One').getSuggested()
  const editor = openNote(words)
  editor.setOption(SuggestionPlugin, 'isSuggesting', true)
  createEditorAdapter(editor, words).prependValue({ content: 'One more', suggested })
  await null
  decideSuggestions(editor, () => 'reject')
  expect(storedNote(editor)).toBe(rejected)
})

test('a note that returns leaves the place of a picture that is being uploaded', () => {
  const editor = openNote('')
  editor.tf.insertNodes({ type: 'placeholder', placeholderId: 'a', children: [{ text: '' }] }, { at: [0] })
  createEditorAdapter(editor, '').prependValue({ content: 'One' })
  expect(editor.children).toMatchObject([{ type: 'p' }, { type: 'placeholder' }, { type: 'p' }])
})

test('renaming a tag leaves the place of a picture that is being uploaded', () => {
  const editor = openNote('Seeds #garden/beans')
  editor.tf.insertNodes({ type: 'placeholder', placeholderId: 'a', children: [{ text: '' }] }, { at: [0] })
  createEditorAdapter(editor, '').renameTags((path) => path.replace('garden', 'balcony'))
  expect(editor.children).toMatchObject([{ type: 'placeholder' }, { type: 'p' }])
  expect(storedNote(editor)).toBe('Seeds #balcony/beans')
})

test.each(['beforeinput', 'paste', 'drop'])(
  'people write on in the text, also if "%s" is handled above it',
  async (type) => {
    const editor = openNote('')
    const [frame, text] = [document.createElement('div'), document.createElement('div')]
    frame.append(text)
    document.body.append(frame)
    frame.addEventListener(type, (event) => event.stopPropagation(), { capture: true })
    editor.api.toDOMNode = () => text
    const input = createEditorAdapter(editor, '').nextInput(new AbortController().signal)
    text.dispatchEvent(new Event(type, { bubbles: true }))
    expect(await Promise.race([input, 'nothing'])).toBeUndefined()
  },
)
