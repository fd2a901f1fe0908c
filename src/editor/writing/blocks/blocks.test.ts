import { expect, test } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'
import { insertInlineEquation } from '../inline/insertInlineEquation.ts'
import type { BlockKind } from './blockTable.ts'
import { insertBlock } from './insertBlock.ts'
import { setBlockType } from './setBlockType.ts'
import { toggleListItems } from './toggleListItems.ts'

const picture = '<img src="/p" width="72%" />'
const table = '| a | b |\n| --- | --- |\n| c | d |'
const callout = '<callout icon="x">\n\n# a\n\n- b\n\n</callout>'
const columns = (...texts: string[]) =>
  `<column_group>\n\n${texts.map((text) => `<column width="${100 / texts.length}%">\n\n${text && `${text}\n\n`}</column>\n\n`).join('')}</column_group>`

test.each<[BlockKind, note: string, turned: string]>([
  ['h2', '- [x] ‸a\n  - b‸', '## a\n\n## b'],
  ['disc', '1. a\n   1. b‸', '1. a\n\n- b'],
  ['todo', '# a‸', '- [ ] a'],
  ['toggle', 'a‸', '<toggle>a</toggle>'],
  ['code_block', '‸a\n\n- b‸', '```\na\nb\n```'],
  ['code_block', '```js\na‸\nb\n```', '```js\na\nb\n```'],
  ['h1', '```js\na‸\nb\n```', '# a\n\n# b'],
  ['code_drawing', '‸a\n\nb‸\n\nc', '```mermaid drawing=Both\na\nb\n```\n\nc'],
  ['h1', `‸a\n\n${picture}\n\n${table}\n\nb‸`, `# a\n\n${picture}\n\n${table}\n\n# b`],
  ['disc', table.replace('c', 'c‸'), table],
  ['blockquote', `‸a\n\n${picture}\n\n- b‸`, `> a\n>\n> ${picture}\n>\n> - b`],
  ['blockquote', '> a‸\n>\n> b', '> a\n>\n> b'],
  ['p', '> a\n>\n> b‸\n>\n> c', '> a\n\nb\n\n> c'],
  ['action_three_columns', 'a‸', columns('a', '', '')],
  ['action_three_columns', columns('a‸', 'b'), columns('a', 'b', '')],
  ['blockquote', columns('‸a', 'b‸'), columns('a', 'b').replace(/^/gm, '> ').replace(/ $/gm, '')],
])('turns the selected blocks into %s: %j', (kind, note, turned) => {
  const editor = openNote(note)
  const before = storedNote(editor)
  setBlockType(editor, kind)
  expect(storedNote(editor)).toBe(turned)
  while (editor.history.undos.length > 0) editor.undo()
  expect(storedNote(editor)).toBe(before)
})

test.each<[BlockKind, note: string, turned: string]>([
  ['p', '> # a\n>\n> > b', 'a\n\nb'],
  ['disc', callout, '- a\n- b'],
  ['blockquote', callout, '> # a\n>\n> - b'],
  ['code_drawing', '```\na\nb\n```', '```mermaid drawing=Both\na\nb\n```'],
  ['code_block', '```mermaid drawing=Both\na\nb\n```', '```\na\nb\n```'],
  ['p', '```mermaid drawing=Both\na\n```', 'a'],
  ['h1', table, table],
  ['blockquote', picture, picture],
  ['code_block', columns('a', 'b', 'c'), columns('a', 'b', 'c')],
])('turns a whole block into %s, without losing anything: %j', (kind, note, turned) => {
  const editor = openNote(note)
  setBlockType(editor, kind, { at: [0] })
  expect(storedNote(editor)).toBe(turned)
})

test.each<[BlockKind, note: string, inserted: string]>([
  ['h1', '', '# x'],
  ['h1', 'a‸\n\nb', 'a\n\n# x\n\nb'],
  ['disc', '- a\n- ‸', '- a\n- x'],
  ['decimal', '- a\n- ‸', '- a\n\n1. x'],
  ['blockquote', '', '> x'],
  ['callout', '', '<callout icon="💡">\n\nx\n\n</callout>'],
  ['code_block', '', '```\nx\n```'],
  ['table', '', '| x |  |\n| --- | --- |\n|  |  |'],
  ['h1', '| ‸ |\n| --- |\n|  |', '|  |\n| --- |\n|  |\n\n# x'],
  ['action_three_columns', '', columns('x', '', '')],
])('inserts %s, and puts the caret into it: %j', (kind, note, inserted) => {
  const editor = openNote(note)
  insertBlock(editor, kind, { upsert: true })
  editor.tf.insertText('x')
  expect(storedNote(editor)).toBe(inserted)
})

test.each<[BlockKind, stored: string]>([
  ['toc', '<toc />'],
  ['equation', '$$\n$$'],
  ['code_drawing', '```mermaid drawing=Both\n```'],
  ['excalidraw', '<excalidraw />'],
])('inserts %s in the place of an empty line', (kind, stored) => {
  const editor = openNote('a\n\n‸')
  insertBlock(editor, kind, { upsert: true })
  expect(storedNote(editor)).toBe(`a\n\n${stored}`)
})

test.each([
  ['a\n\n‸', '<callout icon="x">\n\na\n\n</callout>\n\n!'],
  ['‸', '!'],
  ['a\n\n‸\n\nb', '<callout icon="x">\n\na\n\n\u200B\n\n!\n\nb\n\n</callout>'],
])('Enter on the last line of a callout leaves it, if that is empty: %j', (text, left) => {
  const editor = openNote(`<callout icon="x">\n\n${text}\n\n</callout>`)
  editor.tf.insertBreak()
  editor.tf.insertText('!')
  expect(storedNote(editor)).toBe(left)
})

test('tasks stay done when a line beside them becomes one', () => {
  const editor = openNote('- [x] ‸done\n- [ ] open\n\nnew‸')
  toggleListItems(editor, 'todo')
  expect(storedNote(editor)).toBe('- [x] done\n- [ ] open\n- [ ] new')
  toggleListItems(editor, 'todo')
  expect(storedNote(editor)).toBe('done\n\nopen\n\nnew')
})

test('with the caret in one of them, all tasks of a list become numbers', () => {
  const editor = openNote('- [x] a‸\n- [ ] b\n- [ ] c')
  toggleListItems(editor, 'decimal')
  expect(storedNote(editor)).toBe('1. a\n2. b\n3. c')
})

test('a formula takes all of the selected words, also a tag', () => {
  const editor = openNote('‸a #tag b‸ c')
  insertInlineEquation(editor)
  expect(storedNote(editor)).toBe('$a #tag b$ c')
})
