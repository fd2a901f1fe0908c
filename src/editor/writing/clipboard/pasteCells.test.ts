import { expect, test } from 'vitest'
import type { Table } from '../../document/document.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { openNote, storedNote } from '../../testNote.ts'

const rows = (...lines: string[]) => lines.toSpliced(1, 0, '| --- | --- |').join('\n')
const copied = rows('| 1 | 2 |', '| 3 | 4 |')

test.each([
  [
    'below full ones',
    copied,
    rows('| a‸ | b |', '| c | d |'),
    rows('| a | b |', '| 1 | 2 |', '| 3 | 4 |', '| c | d |'),
  ],
  [
    'below selected ones with fewer columns',
    copied,
    rows('| a‸ | b |', '| c‸ | d |'),
    rows('| a | b |', '| 1 | 2 |', '| 3 | 4 |', '| c | d |'),
  ],
  ['in place of selected ones', copied, rows('| a‸ | b |', '| c | d‸ |'), copied],
  [
    'into empty ones',
    copied,
    rows('| a | b |', '| ‸ |  |', '|  |  |'),
    rows('| a | b |', '| 1 | 2 |', '| 3 | 4 |'),
  ],
  [
    'in new columns',
    copied,
    rows('| a | b‸ |'),
    '| a | b |  |\n| --- | --- | --- |\n|  | 1 | 2 |\n|  | 3 | 4 |',
  ],
  [
    'beside a merged one',
    copied,
    `<!-- layout {"cells":[{"rows":2,"at":[[0,0]]}]} -->\n\n${rows('| a | b |', '| | ‸ |', '| c | |')}`,
    `<!-- layout {"cells":[{"rows":2,"at":[[0,0]]}]} -->\n\n| a | b |  |\n| --- | --- | --- |\n|  | 1 | 2 |\n| c | 3 | 4 |`,
  ],
  [
    'below a merged one, which stays whole',
    copied,
    `<!-- layout {"cells":[{"rows":2,"at":[[0,0]]}]} -->\n\n${rows('| a‸ | b |', '| | c |')}`,
    `<!-- layout {"cells":[{"rows":2,"at":[[0,0]]}]} -->\n\n${rows('| a | b |', '|  | c |', '| 1 | 2 |', '| 3 | 4 |')}`,
  ],
  [
    'as lines, with the text around them',
    `x\n\n${copied}`,
    rows('| a‸ | b |'),
    rows('| ax<br/>1<br/>2<br/>3<br/>4 | b |'),
  ],
  ['in place of an empty line', copied, 'x\n\n‸\n\ny', `x\n\n${copied}\n\ny`],
  ['in place of a selected line', copied, 'x\n\n‸two\nlines‸\n\ny', `x\n\n${copied}\n\ny`],
  ['below a line', copied, 'x‸\n\ny', `x\n\n${copied}\n\ny`],
  ['between two halves of a line, with text below', `${copied}\n\na`, 'x‸y', `x\n\n${copied}\n\nay`],
  ['above a line, with text between', `${copied}\n\na`, '‸y', `${copied}\n\nay`],
])('pastes cells %s', (_, markdown, note, result) => {
  const editor = openNote(note)
  editor.tf.insertFragment(parseNote(markdown))
  expect(storedNote(editor)).toBe(result)
  editor.undo()
  expect(storedNote(editor)).toBe(storedNote(openNote(note)))
})

test('pastes hundreds of rows at once', () => {
  const editor = openNote(rows('| a‸ | b |'))
  const lines = Array.from({ length: 300 }, (_, row) => `| ${row} | x |`)
  editor.tf.insertFragment(parseNote(rows(...lines)))
  expect(storedNote(editor).split('\n')).toHaveLength(302)
  // Each operation takes longer than the one before it.
  expect(editor.operations.length).toBeLessThan(310)
})

test('rows without pasted cells stay as they are: in a long table, it would take seconds to render them anew', () => {
  const editor = openNote(rows('| a | b |', '| ‸ |  |', '| c | d |'))
  const rowsOf = () => editor.api.node<Table>([0])?.[0].children ?? []
  const [first, , last] = rowsOf()
  editor.tf.insertFragment(parseNote(rows('| 1 | 2 |')))
  expect(storedNote(editor)).toBe(rows('| a | b |', '| 1 | 2 |', '| c | d |'))
  expect(rowsOf()[0]).toBe(first)
  expect(rowsOf()[2]).toBe(last)
})
