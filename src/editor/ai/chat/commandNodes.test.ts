import { expect, test } from 'vitest'
import { isBlock } from '../../document/nodeKinds.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'
import { selectBlocks } from '../../surface/blockSelection.ts'
import { openNote } from '../../testNote.ts'
import { commandNodes } from './commandNodes.ts'

const columns = '<column_group>\n\n<column width="100%">\n\nx\n\ny\n\nz\n\n</column>\n\n</column_group>'

test.each([
  { note: 'one **two**\n\nb', from: [0, 0, 2], to: [0, 1, 1], nodes: ['e **t**'] },
  { note: 'one\n\ntwo\n\nthree', from: [0, 0, 2], to: [1, 0, 1], nodes: ['one', 'two'] },
  { note: columns, from: [0, 0, 1, 0, 1], to: [0, 0, 2, 0, 1], nodes: ['y', 'z'] },
  { note: '> a\n>\n> bcd', from: [0, 1, 0, 1], to: [0, 1, 0, 3], nodes: ['cd'] },
  {
    note: '| a | b |\n| --- | --- |\n| c | d |',
    from: [0, 0, 1, 0, 0, 0],
    to: [0, 1, 1, 0, 0, 1],
    nodes: ['b', 'd'],
  },
  { note: 'one two', from: [0, 0, 3], to: [0, 0, 4], nodes: ['one two'] },
  { note: 'one', from: [0, 0, 2], to: [0, 0, 2], nodes: [] },
])('a command works on $nodes of $note', ({ note, from, to, nodes }) => {
  const editor = openNote(note)
  const point = (place: number[]) => ({ path: place.slice(0, -1), offset: place.at(-1) ?? 0 })
  const selection = { anchor: point(from), focus: point(to) }
  editor.tf.select(selection)
  const found = commandNodes(editor, selection).filter(isBlock)
  const lines = found.map((node) => (/t[dh]/.test(node.type) ? node.children.filter(isBlock) : [node]))
  expect(lines.map((line) => serializeMarkdown(line.filter(isBlock)))).toEqual(nodes)
})

test('selected blocks need not be neighbours', () => {
  const editor = openNote('a\n\nb\n\nc')
  const [first, , last] = editor.children
  selectBlocks(editor, [String(last?.id), String(first?.id)])
  expect(commandNodes(editor, null)).toEqual([first, last])
})
