import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { parseNote } from '../markdown/parseNote.ts'
import { openNote, storedNote } from '../testNote.ts'
import { insertBlocks } from '../writing/blocks/insertBlocks.ts'

const table = '| a | b |\n| --- | --- |\n| c | d |'
const columns =
  '<column_group>\n\n<column width="50%">\n\na\n\n</column>\n\n<column width="50%">\n\nb\n\n</column>\n\n</column_group>'
const callout = '<callout icon="💡">\n\na\n\nb\n\n</callout>'

test.each([
  ['deleteBackward', table.replace('d', '‸d')],
  ['deleteForward', table.replace('c', 'c‸')],
  ['deleteBackward', `x\n\n${table.replace('a', '‸a')}`],
  ['deleteForward', `x‸\n\n${table}`],
  ['deleteBackward', `${table}\n\n‸x`],
  ['deleteBackward', columns.replace('\nb', '\n‸b')],
  ['deleteForward', columns.replace('a\n', 'a‸\n')],
  ['deleteForward', `x‸\n\n${callout}`],
  ['deleteBackward', `${callout}\n\n‸x`],
  ['deleteForward', 'x[^1]‸\n\n[^1]: a'],
] as const)('%s stops at the border: %j', (remove, note) => {
  const editor = openNote(note)
  const { selection } = editor
  editor.tf[remove]('character')
  expect(storedNote(editor)).toBe(note.replace('‸', ''))
  expect(editor.selection).toEqual(selection)
})

test.each([
  ['deleteBackward', 'x\n\n<callout icon="💡">\n\n‸a\n\nb\n\n</callout>', 'x\n\na\n\nb'],
  ['deleteBackward', '<callout icon="💡">\n\n- ‸a\n\n</callout>', '<callout icon="💡">\n\na\n\n</callout>'],
  ['deleteForward', `‸\n\n${table}`, table],
  ['deleteBackward', `${table}\n\n‸\n\nx`, `${table}\n\nx`],
] as const)('%s still opens a callout and removes empty lines: %j', (remove, note, markdown) => {
  const editor = openNote(note)
  editor.tf[remove]('character')
  expect(storedNote(editor)).toBe(markdown)
})

test.each([
  [`‸x\n\n${table.replace('d', 'd‸')}\n\ny`, 'new\n\ny'],
  [`a‸b\n\n${columns.replace('\nb', '\nb‸')}`, 'anew'],
  [`x‸\n\n${table}\n\n${callout.replace('b', 'b‸')}\n\ny`, 'xnew\n\ny'],
  [`‸x\n\n${callout.replace('\na', '\na‸')}`, `new\n\n${callout.replace('\na', '\n\u200B')}`],
  ['‸x\n\n<callout icon="💡">\n\n‸\n\n</callout>', 'new\n\n<callout icon="💡">\n\n</callout>'],
])(
  'typing over a line replaces the table or callout below it only if all of that is selected: %j',
  (note, markdown) => {
    const editor = openNote(note)
    editor.tf.insertText('new')
    expect(storedNote(editor)).toBe(markdown)
  },
)

test('Backspace removes a selected line with the table below it', () => {
  const editor = openNote(`‸x\n\n${table.replace('d', 'd‸')}\n\ny`)
  editor.tf.deleteFragment()
  expect(storedNote(editor)).toBe('\u200B\n\ny')
})

test.each(['```\na\nb\n```', callout, columns])('a pasted box stays whole: %j', (markdown) => {
  const editor = openNote('x ‸y')
  editor.tf.insertFragment(parseNote(markdown))
  expect(storedNote(editor)).toBe(`x\n\n${markdown}\n\ny`)
})

test('a footnote pasted into another stands behind it, and words copied from one are only words', () => {
  const editor = openNote('a\n\n[^1]: b‸\n\n    c')
  editor.tf.insertFragment(parseNote('d[^2]\n\n[^2]: e'))
  expect(storedNote(editor)).toBe('a\n\n[^1]: bd[^2]\n\n    c\n\n[^2]: e')
  editor.tf.select(editor.api.end([0]))
  editor.tf.insertFragment(parseNote('[^2]: e'))
  expect(storedNote(editor)).toBe('ae\n\n[^1]: bd[^2]\n\n    c\n\n[^2]: e')
})

const ways: [string, (editor: PlateEditor, note: string) => void][] = [
  ['pasted', (editor, note) => editor.tf.insertFragment(parseNote(note))],
  ['imported', (editor, note) => insertBlocks(editor, parseNote(note))],
]

test.each(ways)('footnotes of a text that is %s get numbers of their own', (_, insert) => {
  const editor = openNote('a[^1]\n\n‸\n\n[^1]: $b$')
  insert(editor, 'c[^1] d[^2]\n\n[^1]: $e$\n\n[^2]: f')
  for (const line of ['a[^1]', 'c[^2] d[^3]', '[^1]: $b$', '[^2]: $e$', '[^3]: f']) {
    expect(storedNote(editor).split('\n\n')).toContain(line)
  }
})

test.each(ways)('footnotes that are %s over those with the same numbers keep them', (_, insert) => {
  for (const end of ['', '\n\ne']) {
    const editor = openNote(`a[^1]\n\n‸b[^2]\n\n[^1]: c\n\n[^2]: d${end}‸`)
    const corrected = 'f[^2]\n\n[^1]: g\n\n[^2]: h'
    insert(editor, corrected)
    expect(storedNote(editor).replace('\n\n\u200B', '')).toBe(`a[^1]\n\n${corrected}`)
  }
})

test('after pasting a text with footnotes, people write on in the text', () => {
  const editor = openNote('a\n\n‸')
  editor.tf.insertFragment(parseNote('b[^1]\n\n[^1]: c'))
  editor.tf.insertText('d')
  expect(storedNote(editor)).toBe('a\n\nb[^1]d\n\n[^1]: c')
})

test.each(['insertBreak', 'insertSoftBreak'] as const)(
  '%s keeps the cells beside the selected ones',
  (insert) => {
    const editor = openNote('| a | b‸ |\n| --- | --- |\n| c | d‸ |')
    editor.tf[insert]()
    expect(storedNote(editor)).toBe('| a | b |\n| --- | --- |\n| c | d<br/> |')
  },
)
