import { NodeApi } from 'platejs'
import { expect, test } from 'vitest'
import { createNoteEditor } from '../../createNoteEditor.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { rendered } from '../../randomWriting/randomEdits.ts'
import { applyHeadingShortcut } from '../../surface/keyboard/headingShortcut.ts'
import { openNote, pressKeys } from '../../testNote.ts'
import { editorMarkdown } from '../saving/editorMarkdown.ts'

type Editor = ReturnType<typeof createNoteEditor>

const stored = (editor: Editor) => editorMarkdown(editor, '').replaceAll('\u200B', '').trim()

/** Types at the "‸" in a note, or at its end. */
function type(note: string, keys: Iterable<string>): Editor {
  const editor = openNote(note)
  for (const key of keys) {
    if (key === '\n') editor.tf.insertBreak()
    else editor.tf.insertText(key)
    applyHeadingShortcut(editor)
  }
  return editor
}

const table = (cell: string) => `| head |\n| - |\n| ${cell} |`

test.each([
  ['', '1. a\n2. x', '1. a\n2. x'],
  ['', '1. 2. 2028', '1. 2\\. 2028'],
  ['', '1. a\n1. b\n15. c', '1. a\n\n1) b\n\n15. c'],
  ['', '14. January\n18. February\n3. March', '14\\. January\n\n18\\. February\n\n3\\. March'],
  ['', '- 14. January', '- 14\\. January'],
  ['1. a\n\nb', '\n2. x', '1. a\n\nb\n\n2. x'],
  ['1. a\n\nb', '\n3. x', '1. a\n\nb\n\n3\\. x'],
  ['', '- a\n- x', '- a\n- x'],
  ['', '* a\n* x', '- a\n- x'],
  ['', 'a\n* * *\nb', 'a\n\n\\* \\* \\*\n\nb'],
  ['', '[] a\n[x] b\n[] c', '- [ ] a\n- [x] b\n- [ ] c'],
  ['', '[ ] a\n- [ ] b', '- [ ] a\n- [ ] b'],
  ['', '```Python\nx', '```python\nx\n```'],
  ['', '```mindmap\n# a', '```mindmap\n# a\n```'],
  ['', '```\nx\n', '```\nx\n\n```'],
  ['', '```x\ngo\n', '```\nx\ngo\n\n```'],
  ['', '```\nbash\nx', '```\nbash\nx\n```'],
  ['', '```\n\nx', '```\n\nx\n```'],
  ['- [x] a\n- [x] b', '\n1. x', '- [x] a\n- [x] b\n\n1. x'],
  ['- a\n  - ‸b\n  - c', '1. ', '- a\n  1. b\n  - c'],
  // A heading cannot be stored as an item: its number would be lost.
  ['# ‸Intro', '1. ', '# 1. Intro'],
  ['‸Hello', '---x', '---\n\nxHello'],
  ['‸Hello', '___ ', '---\n\nHello'],
  ['- a', '\n---x', '- a\n\n---\n\nx'],
])('a marker changes only its own block: %j, %j', (note, keys, markdown) => {
  expect(stored(type(note, keys))).toBe(markdown)
})

const text = (editor: Editor) => NodeApi.string(editor)

/** Types at the pace of a person: each key is an event of its own. */
async function press(editor: Editor, keys: string) {
  for (const key of keys) {
    editor.tf.insertText(key)
    applyHeadingShortcut(editor)
    await rendered()
  }
}

const typed = ['Section (c)', 'a !=', '1/2', 'say "so"', '**so**', '==so==', '$x$', '1. ', '[] ', '> ', '---']

test.each(typed.flatMap((keys) => [false, true].map((isSuggesting) => [keys, isSuggesting] as const)))(
  'undo brings %j back, and no rule changes it again (suggesting: %j)',
  async (keys, isSuggesting) => {
    const editor = openNote('')
    editor.setOption(SuggestionPlugin, 'isSuggesting', isSuggesting)
    await press(editor, keys)
    expect(text(editor)).not.toBe(keys)
    editor.undo()
    await press(editor, 'x')
    expect(text(editor)).toBe(`${keys}x`)
  },
)

test('a suggested replacement stands where it was typed, and undo leaves the caret there', async () => {
  const editor = openNote('a 1/‸ b')
  editor.setOption(SuggestionPlugin, 'isSuggesting', true)
  await press(editor, '2')
  expect(text(editor)).toBe('a 1/½ b')
  editor.undo()
  await press(editor, 'x')
  expect(text(editor)).toBe('a 1/2x b')
})

test.each([
  ['character', '1/2', '1/2'],
  ['character', '1/2x', '½'],
  ['character', '"so"', '“so'],
  ['character', '**so**', 's'],
  ['character', 'https://x.y ', 'https://x.y'],
  ['word', 'one ->', 'one '],
] as const)('deleting the %s behind %j leaves %j', async (unit, keys, left) => {
  for (const isSuggesting of [false, true]) {
    const editor = openNote('')
    editor.setOption(SuggestionPlugin, 'isSuggesting', isSuggesting)
    await press(editor, keys)
    editor.tf.deleteBackward(unit)
    await rendered()
    expect(text(editor)).toBe(left)
  }
})

test('who takes a fraction back writes figures in the rest of that line', async () => {
  const editor = openNote('')
  await press(editor, 'Room 3/4')
  expect(text(editor)).toBe('Room ¾')
  editor.tf.deleteBackward('character')
  await press(editor, ', bed 1/2')
  expect(text(editor)).toBe('Room 3/4, bed 1/2')
  editor.tf.insertBreak()
  await press(editor, '1/2')
  expect(text(editor)).toBe('Room 3/4, bed 1/2½')
})

test('an item that is no longer a task is not checked', () => {
  expect(type('- [x] ‸a', '- ').children[0]).not.toHaveProperty('checked')
})

test.each(['- y', '1. y', '[] y', '> y', '---', '___ y', '```', '$$\n'])(
  '%j after a formula is text',
  (keys) => {
    const [block] = type('$x$', keys).children
    expect(block?.children.slice(1)).toMatchObject([{ texExpression: 'x' }, { text: keys.trim() }])
  },
)

test('a quote is closed that opens with marks of its own', () => {
  expect(stored(type('a <u>"</u>b', '"'))).toBe('a <u>“</u>b”')
})

test.each([
  ['', '$$a_1 = 1/2 -> "x"$$', '$$\na_1 = 1/2 -> "x"\n$$'],
  ['', '$$x$$y', '$$\nx\n$$\n\ny'],
  ['‸next', '$$x$$', '$$\nx\n$$\n\nnext'],
  ['Costs', ' $$x$$', 'Costs \\$\\$x\\$\\$'],
])('a line between two "$$" becomes a formula: %j, %j', (note, keys, markdown) => {
  expect(stored(type(note, keys))).toBe(markdown)
})

test('two "$" with a tag between them are text', () => {
  expect(stored(type('$a #tag b', '$'))).toBe('\\$a #tag b\\$')
})

test.each(['---', '> ', '- ', '1. '])('%j in a table cell, which can contain no blocks, is text', (keys) => {
  const editor = createNoteEditor(stored(type(table('‸5'), keys)))
  expect(editor.api.string([0, 1])).toBe(`${keys}5`)
})

test.each([
  ['‸\n\nnext', '## x\n\nnext'],
  ['‸', '## x'],
  ['<toggle>‸</toggle>\n\nnext', '<toggle>## x</toggle>\n\nnext'],
])('a heading marker that is inserted at once in %j', (note, markdown) => {
  expect(stored(type(note, ['## ', 'x']))).toBe(markdown)
})

test.each([
  ['[C](https://a.b)‸', '#', false],
  ['**C**‸x', '#', false],
  ['[a ‸](https://a.b)', '#', true],
  ['a\n\n‸b', '#', true],
  ['#tag', '#', true],
  ['周末爬山‸', '#', true],
  ['写完了。‸', '＃', true],
  ['C‸', '#', false],
  ['男‸', '/', false],
  ['#tag', ':', false],
  ['**Note**‸x', ':', false],
  ['```\n‸\n```', ':', false],
])('in %j, %s opens its combobox: %s', (note, key, opens) => {
  const editor = type(note, [])
  // After a click, the caret is after the edge of the mark.
  const behind = note.startsWith('**') && { path: [0, 1], offset: 0 }
  if (behind) editor.tf.select(behind)
  editor.tf.insertText(key)
  expect(editor.api.some({ at: [], match: { trigger: key } })).toBe(opens)
})

test('text that is marked as code stays as typed', () => {
  const editor = openNote('')
  pressKeys(editor, 'mod+e')
  for (const key of 'a != "b"') editor.tf.insertText(key)
  expect(stored(editor)).toBe('`a != "b"`')
})

test.each([
  ['21/3/2026', '21/3/2026'],
  ['1/1/2026', '1/1/2026'],
  ['3/4/2026', '3/4/2026'],
  ['1/10/2026', '1/10/2026'],
  ['2 3/4 or 1/10', '2 ¾ or ⅒'],
  ['1/2028', '1/2028'],
  ['1/31', '1/31'],
  ['1/100 or 1/1000', '1/100 or 1/1000'],
  ['2^10 or x^2', '2^10 or x²'],
  ['10^-3', '10^-3'],
  ['~250 EUR', '\\~250 EUR'],
  ['~~5~~', '~~5~~'],
  ['H~2O and C~1~2', 'H₂O and C₁₂'],
  ['7 <= 12', '7 ≤ 12'],
  ['0<=x<=1, |f| <= g', '0≤x≤1, |f| ≤ g'],
  ['$x$ <= 1', '$x$ ≤ 1'],
  ['<= so a <- b', '⇐ so a ← b'],
  ['a --> b <-> c <-- d <--> e', 'a --> b \\<-> c \\<-- d \\<--> e'],
  ['a ==> b === c <==> d', 'a ==> b === c \\<==> d'],
  ['a ==== b ===> c', 'a ==== b ===> c'],
  ['a !>= b, c >>> d, e>=-5', 'a ≱ b, c >>> d, e≥-5'],
  ['x<-3 <=> -x>3', 'x\\<-3 \\<=> -x>3'],
  ['12(c) and (c)', '12(c) and ©'],
  ['Am  (C) (G) (C)', 'Am  (C) (G) (C)'],
  ['(a) x\n(b) y\n(c) z', '(a) x\n\n(b) y\n\n(c) z'],
  ['~250 or 5~6', '\\~250 or 5\\~6'],
  ['~3 h until OD~0.5, from A~Z', '\\~3 h until OD\\~0.5, from A\\~Z'],
  ['pH~7.4, 2^0.5, 1/10,000. CO~2.', 'pH\\~7.4, 2^0.5, 1/10,000. CO₂.'],
  ['*2 and 3*9', '\\*2 and 3\\*9'],
  ['$45-$50, $x$', '\\$45-\\$50, $x$'],
  ['5 $m$F, $2x$', '5 $m$F, $2x$'],
  ['a $HOME/a:$PATH', 'a \\$HOME/a:\\$PATH'],
  ['__.__.2028', '\\_\\_.\\_\\_.2028'],
  ['*.* __x__', '\\*.\\* **x**'],
])('figures stay as typed: %s', (keys, markdown) => {
  expect(stored(type('', keys))).toBe(markdown)
})

test.each([
  ['https://a.b/1/2?x==1 1/2', 'https://a.b/1/2?x==1 ½'],
  ['[a](/1/2?x==1)', '[a](/1/2?x==1)'],
  ['"tel:1/2"', '“tel:1/2”'],
  ['$2x^2$', '$2x^2$'],
  ['$2 + x^2 <= 1/2$', '$2 + x^2 <= 1/2$'],
  ['$a ^b^ c$', '$a ^b^ c$'],
  ['$a *b* \\text{for all } x^2$', '$a *b* \\text{for all } x^2$'],
  ['$HOME is -> "x"', '\\$HOME is → “x”'],
  ['$5 **now** 1/2', '\\$5 **now** ½'],
  ['It is $5. **Do** it -> x', 'It is \\$5. **Do** it → x'],
  ['$5 to `ls`', '\\$5 to `ls`'],
  ['$2 x ^b^ c$', '$2 x ^b^ c$'],
  ['**only $5** "or $6"', '**only \\$5** “or \\$6”'],
  ['`$x`', '`$x`'],
  ['`a != b -> "c"` d != e', '`a != b -> "c"` d ≠ e'],
  ['(`a != b`) "c"', '(\\`a != b\\`) “c”'],
  ['`cd "a *b*" 1/2` 1/2', '`cd "a *b*" 1/2` ½'],
  ["rock`n roll -> 'x'", 'rock\\`n roll → ‘x’'],
])('only URLs and formulas stay as typed: %s', (keys, markdown) => {
  expect(stored(type('', keys))).toBe(markdown)
})
