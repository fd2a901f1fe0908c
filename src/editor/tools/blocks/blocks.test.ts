import { expect, test } from 'vitest'
import { setColumnWidths } from '../../kinds/columns/setColumnWidths.ts'
import { hasComments } from '../../marks/comments/commentMarks.ts'
import { selectBlocks, withHeldBlocks } from '../../surface/blockSelection.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { anchorThread } from '../../writing/commenting/threadOperations.ts'
import {
  duplicateSelectedBlocks,
  indentSelectedBlocks,
  removeSelectedBlocks,
  turnSelectedBlocks,
} from './blockCommands.ts'
import { currentDrag, type DropTarget, drop, endDrag, startDrag } from './blockDrag.ts'

const layout =
  '<column_group>\n\n<column width="50%">\n\nx\n\n</column>\n\n<column width="50%">\n\ny\n\n</column>\n\n</column_group>'

test.each<[note: string, dragged: number[], path: number[], side: DropTarget['side'], moved: string]>([
  ['a\n\nb\n\nc', [0], [2], 'after', 'b\n\nc\n\na'],
  ['a\n\nb\n\nc', [2], [0], 'before', 'c\n\na\n\nb'],
  ['a\n\nb\n\nc\n\nd', [0, 2], [3], 'after', 'b\n\nd\n\na\n\nc'],
  ['- a\n  - b\n- c\n\nd', [0], [3], 'after', '- c\n\nd\n\n- a\n  - b'],
  ['- a\n\n  b\n\n  ```\n  c\n  ```\n\nd', [0], [3], 'after', 'd\n\n- a\n\n  b\n\n  ```\n  c\n  ```'],
  [`a\n\n${layout}`, [0], [1, 0, 0], 'after', layout.replace('x', 'x\n\na')],
  [`${layout}\n\na`, [1], [0, 1, 0], 'before', layout.replace('y', 'a\n\ny')],
])('moves blocks of %j', (note, dragged, path, side, moved) => {
  const editor = openNote(note)
  startDrag(
    editor,
    'block',
    withHeldBlocks(
      editor,
      dragged.map((index) => [index]),
    ),
  )
  const drag = currentDrag()
  if (drag) drop(editor, drag, { element: document.body, path, side })
  endDrag()
  expect(storedNote(editor)).toBe(moved)
  editor.undo()
  expect(storedNote(editor)).toBe(note)
})

test.each<[string, (editor: ReturnType<typeof openNote>) => void, changed: string]>([
  ['removed', removeSelectedBlocks, 'a\n\nd'],
  ['duplicated', duplicateSelectedBlocks, 'a\n\n- b\n- c\n- b\n- c\n\nd'],
  ['turned into headings', (editor) => turnSelectedBlocks(editor, 'h2'), 'a\n\n## b\n\n## c\n\nd'],
  ['taken out of their list', (editor) => indentSelectedBlocks(editor, -1), 'a\n\nb\n\nc\n\nd'],
])('selected blocks are %s as one step', (_, change, changed) => {
  const note = 'a\n\n- b\n- c\n\nd'
  const editor = openNote(note)
  selectBlocks(
    editor,
    editor.children.slice(1, 3).map(({ id }) => String(id)),
  )
  change(editor)
  expect(storedNote(editor)).toBe(changed)
  editor.undo()
  expect(storedNote(editor)).toBe(note)
})

test('a duplicated footnote gets a number of its own', () => {
  const editor = openNote('a[^1]\n\n[^1]: b')
  selectBlocks(
    editor,
    editor.children.slice(0, 2).map(({ id }) => String(id)),
  )
  duplicateSelectedBlocks(editor)
  expect(storedNote(editor)).toBe('a[^1]\n\n[^1]: b\n\na[^2]\n\n[^2]: b')
})

test('a sentence that is dragged into another note takes its footnote along', () => {
  const [editor, other] = [openNote('a[^1]\n\nb\n\n[^1]: own'), openNote('c[^1]\n\n[^1]: other')]
  startDrag(editor, 'block', [[0]])
  const drag = currentDrag()
  if (drag) drop(other, drag, { element: document.body, path: [0], side: 'after' })
  endDrag()
  expect(storedNote(other)).toBe('c[^1]\n\na[^2]\n\n[^1]: other\n\n[^2]: own')
  other.undo()
  expect(storedNote(other)).toBe('c[^1]\n\n[^1]: other')
})

test('a list item is indented with its code', () => {
  const editor = openNote('- a\n- b\n\n  ```\n  c\n  ```')
  selectBlocks(editor, [String(editor.children[1]?.id)])
  indentSelectedBlocks(editor, 1)
  expect(storedNote(editor)).toBe('- a\n  - b\n\n    ```\n    c\n    ```')
})

test('after the only line of a column was removed, letters go behind the text before it', () => {
  const editor = openNote(`a\n\n${layout}\n\nb`)
  const [line] = editor.api.block({ at: [1, 1, 0] }) ?? []
  selectBlocks(editor, [String(line?.id)])
  removeSelectedBlocks(editor)
  editor.tf.insertText('!')
  expect(storedNote(editor)).toBe('a\n\nx!\n\nb')
})

test('a comment stays with its words, and copies of them have none', () => {
  const editor = openNote('one two\n\nend')
  const other = openNote('other')
  anchorThread(editor, { id: 'a', anchorText: 'two', anchor: null })
  selectBlocks(editor, [String(editor.children[0]?.id)])
  duplicateSelectedBlocks(editor)
  expect(storedNote(editor)).toBe('one two\n\none two\n\nend')
  expect(editor.children.map(hasComments)).toEqual([true, false, false])

  const dropFirst = (into: typeof editor, path: number[]) => {
    startDrag(editor, 'block', [[0]])
    const drag = currentDrag()
    if (drag) drop(into, drag, { element: document.body, path, side: 'after' })
    endDrag()
  }
  dropFirst(editor, [2])
  expect(editor.children.map(hasComments)).toEqual([false, false, true])
  editor.undo()
  dropFirst(other, [0])
  expect(storedNote(other)).toBe('other\n\none two')
  expect(other.children.map(hasComments)).toEqual([false, false])
})

test('fewer columns keep all text, and new ones are empty', () => {
  const editor = openNote(layout)
  const widths = () => editor.children[0]?.children.map(({ width }) => width)
  setColumnWidths(editor, [0], ['25%', '50%', '25%'])
  expect(widths()).toEqual(['25%', '50%', '25%'])
  editor.tf.insertText('z', { at: editor.api.start([0, 2]) })
  setColumnWidths(editor, [0], ['70%', '30%'])
  expect(widths()).toEqual(['70%', '30%'])
  expect(storedNote(editor)).toContain('<column width="30%">\n\ny\n\nz\n\n</column>')
})
