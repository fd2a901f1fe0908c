import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'

const type = (text: string) => (editor: PlateEditor) => {
  for (const key of text) {
    if (key === '\n') editor.tf.insertBreak()
    else editor.tf.insertText(key)
  }
}

test.each([
  ['a blank behind an address', 'see https://x.y', type(' '), 'see https://x.y'],
  ['blanks at the ends of lines', 'a ‸\n**b**', type(' '), 'a\\\n**b**'],
  ['blanks in code', '```\na‸\n```', type('  '), '```\na  \n```'],
  ['the empty line behind the last lines', '# A‸', type('\nb'), '# A\n\nb'],
  ['no box that the last Enter has left', '- [ ] a‸', type('\nb\n'), '- [ ] a\n- [ ] b'],
  ['a typed empty line', '# A‸', type('\nb\n'), '# A\n\nb\n\n\u200B'],
  ['a line at the end of a cell', '| a |\n| --- |\n| b‸ |', type('\n\n'), '| a |\n| --- |\n| b<br/><br/> |'],
])('stores only what somebody can see: %s', (_, note, act, markdown) => {
  const editor = openNote(note)
  act(editor)
  expect(storedNote(editor)).toBe(markdown)
  expect(storedNote(openNote(markdown))).toBe(markdown)
})

/** Every order in which each item is once at the start and once at the end. */
const rotations = (items: string[]) =>
  items.map((_, index) => [...items.slice(index), ...items.slice(0, index)])

const column = (text: string) => `<column width="50%">\n\n${text}\n\n</column>`
const containers: [string, (text: string) => string][] = [
  ['a note', (text) => text],
  ['a quote', (text) => text.replace(/^/gm, '> ').replace(/ $/gm, '')],
  ['a callout', (text) => `<callout icon="💡">\n\n${text}\n\n</callout>`],
  ['a column', (text) => `<column_group>\n\n${column('a')}\n\n${column(text)}\n\n</column_group>`],
  ['a footnote', (text) => `a[^1]\n\n[^1]: ${text.replaceAll('\n', '\n    ').replace(/ +$/gm, '')}`],
]
const lines: typeof containers = [
  ...containers,
  ['a heading', (text) => `## ${text}`],
  ['an item', (text) => `- a\n  1. ${text}`],
  ['a task', (text) => `- [x] ${text}`],
  ['a line', (text) => `a\\\n${text} a\\\na`],
  ['a cell', (text) => `| ${text} | a |\n| --- | --- |\n| a<br/>${text} | ${text} |`],
]

test.each(lines)(
  'tags, links, code and formulas at every place of %s are stored as they were',
  (_, place) => {
    const inline = [
      '#a/b',
      '[c](/d)\u200B#e',
      'https://f.g',
      '`h`',
      '$i$',
      '**#j k**',
      '_[l](/m)_',
      '<u>n</u>',
      'me@o.p',
    ]
    for (const order of rotations(inline)) {
      const note = place(order.join(' '))
      const editor = openNote(note)
      editor.tf.normalize({ force: true })
      expect(storedNote(editor)).toBe(note)
    }
  },
)

test.each(containers)(
  'tables, code and pictures at every place of %s are stored as they were',
  (_, place) => {
    const blocks = [
      '| a | b |\n| --- | --- |\n| #c | `d` |',
      '```js\n#e\n\n  f\n```',
      '<img src="/g" width="72%" />',
      '- h\n  - [ ] i',
      '$$\nj\n$$',
      '> k',
      '---',
      '#l',
    ]
    for (const order of rotations(blocks)) {
      const note = place(order.join('\n\n'))
      const editor = openNote(note)
      editor.tf.normalize({ force: true })
      expect(storedNote(editor)).toBe(note)
    }
  },
)
