import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { parseNote } from '../../markdown/parseNote.ts'
import { openNote, pressKeys, storedNote } from '../../testNote.ts'
import { insertBlock } from '../../writing/blocks/insertBlock.ts'
import { keepTypingMarks } from '../../writing/clipboard/clipboardKits.ts'
import { decideSuggestions } from './recordSuggestions.ts'
import { SuggestionPlugin } from './SuggestionPlugin.ts'

type Act = (editor: PlateEditor) => void

/** After each step the editor renders, as it does between two keys. */
async function perform(note: string, steps: Act[], isSuggesting: boolean) {
  const editor = openNote(note)
  await null
  editor.setOption(SuggestionPlugin, 'isSuggesting', isSuggesting)
  for (const step of steps) {
    step(editor)
    await null
    await null
  }
  return editor
}

const type =
  (text: string): Act =>
  (editor) =>
    text === '\n' ? editor.tf.insertBreak() : editor.tf.insertText(text)
const typed = (text: string) => [...text].map(type)
const backspace: Act = (editor) => editor.tf.deleteBackward('character')
const del: Act = (editor) => editor.tf.deleteForward('character')
const remove: Act = (editor) => editor.tf.deleteFragment()
const press =
  (keys: string): Act =>
  (editor) =>
    pressKeys(editor, keys)
const selectAll: Act = (editor) => editor.tf.select([])

const edits: [string, string, Act[]][] = [
  ['typing', 'one‸ two', typed(' more')],
  ['typing in two places', 'one‸ two', [...typed('a'), (e) => e.tf.select(e.api.end([])), ...typed('b')]],
  ['typing over words', 'one ‸two‸ three', typed('2')],
  ['deleting letters backwards', 'one two‸', Array(5).fill(backspace)],
  ['deleting letters forwards', '‸one two', Array(5).fill(del)],
  ['deleting backwards, then typing', 'one two‸', [backspace, backspace, ...typed('xo')]],
  ['deleting what was just typed', 'one‸', [...typed('abc'), backspace, backspace]],
  ['deleting over three paragraphs', 'one ‸two\n\nthree\n\nfour ‸five', [remove]],
  ['typing over three paragraphs', 'one ‸two\n\nthree\n\nfour ‸five', typed('six')],
  ['deleting back into the line before', '# one\n\n‸two', [backspace, backspace]],
  ['deleting everything', '# one\n\ntwo\n\n| a | b |\n| - | - |\n| c | d |\n\n- three', [selectAll, remove]],
  ['breaking a line', 'one‸two', [type('\n')]],
  ['breaking a heading', '# one‸two', [type('\n')]],
  ['a new line with text', 'one‸\n\ntwo', typed('\nx\ny')],
  ['empty lines at the end', 'one‸', typed('\n\nx\n\n\ny')],
  ['a list', 'one‸\n\ntwo', typed('\n- x\ny')],
  [
    'a callout in the place of a new line',
    'one‸',
    [type('\n'), (e) => insertBlock(e, 'callout', { upsert: true }), type('x')],
  ],
  [
    'pasting',
    'one ‸two',
    [
      (e) =>
        e.tf.insertFragment([
          { type: 'p', children: [{ text: 'a' }] },
          { type: 'h2', children: [{ text: 'b' }] },
        ]),
    ],
  ],
  [
    'typing behind a word that was pasted in the place of another',
    'one ‸two‸ three',
    [remove, (e) => keepTypingMarks(e, () => e.tf.insertFragment(parseNote('2'))), ...typed(' a')],
  ],
  ['bold', 'one ‸two‸ three', [press('mod+b')]],
  ['unbolding a word', '**one ‸two‸ three**', [press('mod+b')]],
  ['bold and back', 'one ‸two‸ three', [press('mod+b'), press('mod+b')]],
  ['another colour', '<span style="color: red;">one ‸two‸</span>', [(e) => e.tf.addMarks({ color: 'blue' })]],
  ['deleting a word that was made bold', 'one ‸two‸ three', [press('mod+b'), remove]],
  ['typing bold', 'one ‸', typed('**two** x')],
  [
    'bold around words that are there',
    'one two‸',
    [(e) => e.tf.select(e.api.start([])), ...typed('**'), (e) => e.tf.select(e.api.end([])), ...typed('**')],
  ],
  ['a word behind an italic one', 'one‸', typed(' *two* x')],
  ['a word behind a formula', 'one‸', typed(' $x$ y')],
  ['code that begins with words', 'one\n\n‸two', typed('```x')],
  [
    'a heading in place of all, and back',
    'one two',
    [selectAll, ...typed('x'), press('mod+alt+1'), ...typed('yz'), press('mod+alt+0')],
  ],
  ['typing a date', 'one‸', typed(' -> two')],
  ['a cell', '| a | b |\n| - | - |\n| c‸ | d |', [...typed('x'), backspace, backspace]],
  ['a line of code', '```js\nlet a‸\n```', typed('b\nc')],
  ['deleting the first of three numbers', '1. ‸one\n2. ‸two\n3. three', [remove]],
  ['a rule', 'one‸', typed('\n---')],
  ['a tag', 'one #two‸', [backspace]],
  ['a link', 'one [two‸](/x) three', [backspace, ...typed('y')]],
]

test.each(edits)(
  '%s is a suggestion: accepted it is the edit, and rejected nothing',
  async (_, note, steps) => {
    const original = storedNote(openNote(note))
    const edited = storedNote(await perform(note, steps, false))
    const accepted = await perform(note, steps, true)
    expect(storedNote(accepted), 'as it is sent').toBe(edited)
    decideSuggestions(accepted, () => 'accept')
    expect(storedNote(accepted), 'accepted').toBe(edited)
    const rejected = await perform(note, steps, true)
    decideSuggestions(rejected, () => 'reject')
    expect(storedNote(rejected), 'rejected').toBe(original)
  },
)

test.each([
  ['typed', 'one‸', typed('two'), 'one'],
  ['typed in place of a word', 'one ‸two‸', typed('three'), 'one two'],
  ['deleted', 'one two‸', Array(5).fill(backspace), 'one two'],
  ['deleted behind what was typed', 'one‸', [...typed('two'), backspace, backspace], 'onetwo'],
  ['deleted before two lines were joined', 'one\n\ntwo‸', Array(4).fill(backspace), 'one\n\n\u200b'],
])('undo takes back what was %s at once, as without the mode', async (_, note, steps, undone) => {
  for (const isSuggesting of [false, true]) {
    const editor = await perform(note, steps, isSuggesting)
    editor.tf.undo()
    expect(storedNote(editor)).toBe(undone)
  }
})
