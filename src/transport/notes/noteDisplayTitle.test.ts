import { expect, test } from 'vitest'
import { markdownFileName } from './noteDisplayTitle.ts'

test.each([
  { note: { title: ' Plan.MD ', content: '# Other' }, name: 'Plan.md' },
  { note: { title: null, content: '\n ** \n  ## A *bold* plan\nMore' }, name: 'A bold plan.md' },
  {
    note: { title: '', content: '1. [![a cat](/cat_(1).png)](/cats) on [the mat](/mat)' },
    name: 'a cat on the mat.md',
  },
  { note: { title: null, content: '```js\n```\n2 \\* a_1 is _so_' }, name: '2 * a_1 is so.md' },
  { note: { title: null, content: '#tag first' }, name: '#tag first.md' },
  { note: { title: null, content: '---\n\n5 * 3 * 2' }, name: '5 * 3 * 2.md' },
  {
    note: { title: null, content: '# Minutes of <date value="2026-12-28" />' },
    name: 'Minutes of 2026-12-28.md',
  },
  { note: { title: null, content: '<!-- layout {"align":"center"} -->\n\n# A' }, name: 'A.md' },
  { note: { title: null, content: '<img src="/a.png" width="72%" />\n\nHeat' }, name: 'Heat.md' },
  {
    note: { title: null, content: '<img src="/a.png" alt="Board" width="72%" />\n\nHeat' },
    name: 'Board.md',
  },
  { note: { title: null, content: '' }, name: 'Untitled.md' },
])('$note.title $note.content is the file $name', ({ note, name }) => {
  expect(markdownFileName(note)).toBe(name)
})
