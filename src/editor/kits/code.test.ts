import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { createEditorAdapter } from '../../composer/createEditorAdapter.ts'
import { parseNote } from '../markdown/parseNote.ts'
import { openNote, pressKeys, storedNote } from '../testNote.ts'

const press = (keys: string) => (editor: PlateEditor) => pressKeys(editor, keys)
const backspace = (editor: PlateEditor) => editor.tf.deleteBackward('character')
const paste = (markdown: string) => (editor: PlateEditor) => editor.tf.insertFragment(parseNote(markdown))

const rich = 'a [link](/x) #tag $x^2$ **b** <!-- c -->'
const plain = 'a link #tag x^2 b <!-- c -->'
const picture = '<img src="/p" width="72%" />'
const table = '| a | b |\n| --- | --- |\n| c | d |'

test.each([
  ['a line', press('mod+alt+8'), rich, `\`\`\`\n${plain}\n\`\`\``],
  ['a paragraph of two lines', press('mod+alt+8'), 'a‸\nb', '```\na\nb\n```'],
  [
    'a command that is the name of a language',
    (editor: PlateEditor) => {
      pressKeys(editor, 'mod+alt+8')
      editor.tf.insertBreak()
    },
    'bash‸',
    '```\nbash\n\n```',
  ],
  [
    'all but pictures and tables',
    press('mod+alt+8'),
    `‸a\n\n- #b\n\n${picture}\n\nc\n\n${table}\n\nd‸`,
    `\`\`\`\na\n#b\n\`\`\`\n\n${picture}\n\n\`\`\`\nc\n\`\`\`\n\n${table}\n\n\`\`\`\nd\n\`\`\``,
  ],
  ['no table cell', press('mod+alt+8'), table.replace('c', 'c‸'), table],
  ['text from below', backspace, `\`\`\`\nx\n\`\`\`\n\n‸${rich}`, `\`\`\`\nx${plain}\n\`\`\``],
  ['a pasted text', paste(`#b\n\n${table}`), '```\nx‸\n```', `\`\`\`\nx#b\na\tb\nc\td\n\`\`\``],
  [
    'a chosen tag',
    (editor: PlateEditor) => createEditorAdapter(editor, '').insertValue('#t ', true),
    '```\nx ‸y\n```',
    '```\nx #t y\n```',
  ],
  [
    'a picture that gets into it nevertheless',
    (editor: PlateEditor) => editor.tf.insertNodes({ type: 'img', url: '/p', children: [{ text: '' }] }),
    '```\nx‸y\n```',
    '```\nx\n/p\ny\n```',
  ],
])('code contains the plain text of %s', (_, act, note, markdown) => {
  const editor = openNote(note)
  const before = storedNote(editor)
  act(editor)
  expect(storedNote(editor)).toBe(markdown)
  for (const [{ children }] of editor.api.nodes({ at: [], match: { type: 'code_line' } })) {
    expect(children).toEqual([{ text: expect.any(String) }])
  }
  while (editor.history.undos.length > 0) editor.undo()
  expect(storedNote(editor)).toBe(before)
})

test.each([
  ['mod+alt+1', `‸a\n\n${picture}\n\n${table}\n\nb‸`, `# a\n\n${picture}\n\n${table}\n\n# b`],
  ['mod+shift+.', '```\na‸b\nc\n```', '> ```\n> ab\n> c\n> ```'],
  ['mod+shift+.', table.replace('c', 'c‸'), table.replace(/^/gm, '> ')],
])('%s turns text into another kind, and wraps or leaves the rest: %j', (keys, note, markdown) => {
  const editor = openNote(note)
  pressKeys(editor, keys)
  expect(storedNote(editor)).toBe(markdown)
})

test('a picture put into code goes behind it', () => {
  const editor = openNote('```\na‸b\n```')
  createEditorAdapter(editor, '').insertValue('![](/p)')
  expect(storedNote(editor)).toBe(`\`\`\`\nab\n\`\`\`\n\n${picture}`)
})
