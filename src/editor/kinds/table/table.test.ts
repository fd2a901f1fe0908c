import type { SlateEditor } from 'platejs'
import { expect, test } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'
import { bordersOf, setBorders } from './cellBorders.ts'
import { resizeColumns } from './resizeColumns.ts'
import {
  cellSelection,
  columnCommands,
  mergeCells,
  rowCommands,
  setCellColor,
  splitCell,
  type TableCommand,
} from './tableCommands.ts'

test.each([
  ['shares the width of two columns', [100, 100, 100], 0, 30, [130, 70, 100], 0],
  ['keeps both readable', [100, 100], 0, 90, [152, 48], 0],
  ['counts 0 as the default', [0, 0], 0, 20, [140, 100], 0],
  ['widens the table at its last column', [100, 100], 1, 300, [100, 400], 0],
  ['never makes the last column too narrow', [100, 100], 1, -90, [100, 48], 0],
  ['moves the left edge', [100, 100], -1, 30, [70, 100], 30],
  ['keeps the table in the text', [100, 100], -1, -30, [100, 100], 0],
])('%s', (_, colSizes, column, by, resized, marginLeft) => {
  expect(resizeColumns({ colSizes, marginLeft: 0 }, { column, by })).toEqual({
    colSizes: resized,
    marginLeft,
  })
})

const table = (...rows: string[]) => rows.join('\n').replace('\n', '\n| :-- | --- |\n')

test.each<[string, note: string, (editor: SlateEditor) => void, changed: string]>([
  [
    'a row before the header',
    table('| a‸ | b |', '| c | d |'),
    (editor) => rowCommands[0]?.run(editor),
    table('|  |  |', '| a | b |', '| c | d |'),
  ],
  [
    'no header row',
    table('| a‸ | b |', '| c | d |'),
    (editor) => rowCommands[2]?.run(editor),
    '| c | d |\n| :-- | --- |',
  ],
  [
    'a column after',
    table('| a | b‸ |', '| c | d |'),
    (editor) => columnCommands[1]?.run(editor),
    '| a | b |  |\n| :-- | --- | --- |\n| c | d |  |',
  ],
])('a table gets %s', (_, note, change, changed) => {
  const editor = openNote(note)
  change(editor)
  expect(storedNote(editor).replace(/ +/g, ' ')).toBe(changed.replace(/ +/g, ' '))
})

test.each<[string, TableCommand | undefined, string[], ...string[]]>([
  ['a row before', rowCommands[0], ['a | b', 'new |', 'c | d']],
  ['a row after', rowCommands[1], ['a | b', 'c | d', 'new |']],
  ['a column before', columnCommands[0], ['a | | b', 'c | new | d']],
  ['a column after', columnCommands[1], ['a | b |', 'c | d | new']],
  ['a row before several', rowCommands[0], ['new |', 'a | b', 'c | d'], '| a | ‸b |', '| c | d‸ |'],
  ['a row after several', rowCommands[1], ['a | b', 'c | d', 'new |'], '| a | ‸b |', '| c | d‸ |'],
  ['a column after several', columnCommands[1], ['a | b |', 'c | d | new'], '| ‸a | b |', '| c | d‸ |'],
])('what is typed after inserting %s stands there', (_, command, rows, ...selected) => {
  const editor = openNote(table(...(selected.length > 0 ? selected : ['| a | b |', '| c | d‸ |'])))
  command?.run(editor)
  editor.tf.insertText('new')
  const [header, , ...others] = storedNote(editor).replace(/ +/g, ' ').trim().split('\n')
  expect([header, ...others]).toEqual(rows.map((row) => `| ${row} |`))
})

test('a merged cell is one again when the note is opened, and text beside it stays under its own heading', () => {
  const editor = openNote(table('| ‸a | b |', '| c‸ | d |'))
  expect(cellSelection(editor)).toEqual({ count: 2, canMerge: true, canSplit: false })
  mergeCells.run(editor)
  const stored = storedNote(editor)
  expect(stored.replace(/ +/g, ' ')).toContain(`\n\n${table('| a<br/>c | b |', '| | d |')}`)
  const opened = openNote(stored)
  opened.tf.select([0, 0, 0], { edge: 'start' })
  for (const one of [editor, opened]) expect(cellSelection(one).canSplit).toBe(true)
  splitCell.run(editor)
  expect(storedNote(editor).replace(/ +/g, ' ')).toBe(table('| a<br/>c | b |', '| | d |'))
})

test('Tab goes from cell to cell, and does not indent their text', () => {
  const editor = openNote(table('| a‸ | b |', '| c | d |'))
  editor.tf.tab({ reverse: false })
  editor.tf.insertText('!')
  expect(storedNote(editor)).toContain('b!')
  editor.tf.select([0, 1, 1], { edge: 'end' })
  editor.tf.tab({ reverse: false })
  editor.tf.insertText('e')
  expect(storedNote(editor).replace(/ +/g, ' '), 'the last one leads to a new row').toBe(
    table('| a | b! |', '| c | d |\n| e | |'),
  )
})

test('the line beside a merged cell belongs to it and to its neighbour', () => {
  const editor = openNote(table('| ‸a | b |', '| c‸ | d |'))
  mergeCells.run(editor)
  editor.tf.select([0, 1, 0])
  expect(bordersOf(editor)).toEqual({ sides: ['top', 'right', 'bottom', 'left'], hasLines: true })
  setBorders(editor, ['left'], false)
  expect(bordersOf(editor).sides).toEqual(['top', 'right', 'bottom'])
  editor.tf.select([0, 0, 0])
  expect(bordersOf(editor).sides, 'a line that is only there in part').toEqual(['top', 'bottom', 'left'])
})

test.each([
  ['all cells', ['| ‸a | b |', '| c | d‸ |'], ['| a<br/>b<br/>c<br/>d | |']],
  ['two rows', ['| a | b |', '| ‸c | d |\n| e | f‸ |'], ['| a | b |', '| c<br/>d<br/>e<br/>f | |']],
])('after merging %s, the note is still saved', (_, rows, merged) => {
  const editor = openNote(`${table(...rows)}\n\nend`)
  mergeCells.run(editor)
  editor.tf.insertText('!', { at: editor.api.end([]) })
  const stored = storedNote(editor)
  expect(stored.replace(/ +/g, ' ')).toContain(`${table(...merged, '').trim()}\n\nend!`)
  expect(storedNote(openNote(stored))).toBe(stored)
})

test('a stored cell that covers whole rows does not keep the note from being saved', () => {
  const merged = '<!-- layout {"cells":[{"rows":2,"columns":2,"at":[[0,0]]}]} -->'
  const editor = openNote(`${merged}\n\n${table('| a | |', '| | |\n| c | d |')}\n\nend`)
  editor.tf.insertText('!', { at: editor.api.start([0]) })
  expect(storedNote(editor).replace(/ +/g, ' ')).toContain(table('| !a | |', '| c | d |'))
})

const [, , deleteRow] = rowCommands
const [, , deleteColumn] = columnCommands

test.each([
  ['the row of a selected word', deleteRow, ['| a | b |', '| ‸c‸ | d |'], ['| a | b |']],
  ['the rows of selected cells', deleteRow, ['| a | ‸b |', '| c | d‸ |\n| e | f |'], ['| e | f |']],
  ['the column of a selected word', deleteColumn, ['| a | b |', '| ‸c‸ | d |'], ['| b |', '| d |']],
  ['all cells', deleteColumn, ['| ‸a | b |', '| c | d‸ |'], []],
])('%s can be deleted', (_, command, rows, left) => {
  const editor = openNote(`${table(...rows)}\n\nend`)
  command?.run(editor)
  const lines = storedNote(editor).replace(/ +/g, ' ').split('\n')
  expect(lines.filter((line) => !/^(\| :?-|$)/.test(line))).toEqual([...left, 'end'])
})

test('a merged cell stays when one of its rows or columns is deleted, and widths stay with their columns', () => {
  const editor = openNote('| ‸title | | x |\n| - | - | - |\n| a | b‸ | c |\n| d | e | f |')
  mergeCells.run(editor)
  editor.tf.setNodes({ colSizes: [50, 300, 90] }, { at: [0] })
  deleteRow?.run(editor)
  expect(storedNote(editor).replace(/ +/g, ' ')).toContain('| title<br/>a<br/>b | | c |')
  editor.tf.select([0, 1, 1], { edge: 'end' })
  deleteColumn?.run(editor)
  expect(storedNote(editor).replace(/ +/g, ' ')).toContain('| title<br/>a<br/>b | c |')
  expect(editor.children[0]).toMatchObject({ colSizes: [50, 90] })
})

test.each([
  ['before the second', columnCommands[0], 1],
  ['after the first', columnCommands[1], 0],
])('a title above two columns gets wider with a new one %s', (_, command, column) => {
  const editor = openNote('| ‸title | ‸ | x |\n| - | - | - |\n| a | b | c |')
  mergeCells.run(editor)
  editor.tf.setNodes({ colSizes: [50, 300, 90] }, { at: [0] })
  editor.tf.select([0, 1, column], { edge: 'end' })
  command?.run(editor)
  editor.tf.insertText('new')
  const stored = storedNote(editor).replace(/ +/g, ' ')
  expect(stored).toContain('{"columns":[50,0,300,90],"cells":[{"columns":3,"at":[[0,0]]}]}')
  expect(stored).toContain('| title | | | x |')
  expect(stored).toContain('| a | new | b | c |')
})

test('selected cells get a mark and a colour, also beside a merged one, and undo leaves them selected', () => {
  const editor = openNote('| ‸t | | x |\n| - | - | - |\n| a | b‸ | c |\n| d | e | f |')
  mergeCells.run(editor)
  editor.history = { undos: [], redos: [] }
  const [anchor, focus] = [editor.api.start([0, 0, 1]), editor.api.end([0, 1, 0])]
  if (anchor && focus) editor.tf.select({ anchor, focus })
  const before = storedNote(editor)
  editor.tf.toggleMark('bold')
  expect(editor.api.marks()).toEqual({ bold: true })
  setCellColor(editor, '#ff0000')
  const stored = storedNote(editor).replace(/ +/g, ' ')
  expect(stored).toContain('"background":"#ff0000","at":[[0,2],[1,2]]')
  expect(stored).toContain('| | **x** |\n| --- | --- | --- |\n| | | **c** |\n| d | e | f |')
  editor.undo()
  editor.undo()
  expect(storedNote(editor)).toBe(before)
  expect(cellSelection(editor).count).toBe(2)
})

test('a mark is removed from selected cells at once, also beside an empty one', () => {
  const editor = openNote(table('| **a** | |', '| **b** | **c** |'))
  const [anchor, focus] = [editor.api.start([0]), editor.api.end([0])]
  if (anchor && focus) editor.tf.select({ anchor, focus })
  editor.tf.toggleMark('bold')
  expect(storedNote(editor)).not.toContain('*')
})
