import { NodeApi, type TElement } from 'platejs'
import { expect, test } from 'vitest'
import { flipToggle, isFolded, setOpen, togglesOf, unfold } from '../../document/toggles.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { selectBlocks, withHeldBlocks } from '../../surface/blockSelection.ts'
import { moveCaretBehindVoid } from '../../surface/caret/moveCaretBehindVoid.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { indentSelectedBlocks, removeSelectedBlocks } from '../../tools/blocks/blockCommands.ts'
import { currentDrag, drop, endDrag, startDrag } from '../../tools/blocks/blockDrag.ts'
import type { BlockKind } from '../../writing/blocks/blockTable.ts'
import { insertLineBehind } from '../../writing/blocks/insertBehind.ts'
import { insertBlock } from '../../writing/blocks/insertBlock.ts'
import { insertBlocks } from '../../writing/blocks/insertBlocks.ts'
import { setBlockType } from '../../writing/blocks/setBlockType.ts'
import { insertTableOfSize } from '../table/tableCommands.ts'

/** A note whose lines are indented by their leading dots; "> " begins a toggle, and "- " an item. */
function openLines(...lines: string[]) {
  const editor = openNote('')
  const blocks = lines.map((line, index): TElement => {
    const [, dots = '', sign, text = ''] = /^(\.*)(> |- )?(.*)$/.exec(line) ?? []
    return {
      type: sign === '> ' ? 'toggle' : 'p',
      id: `${index}`,
      ...(dots && { indent: dots.length }),
      ...(sign === '- ' && { listStyleType: 'disc' }),
      children: [{ text }],
    }
  })
  editor.tf.replaceNodes(blocks, { at: [], children: true })
  return editor
}

const linesOf = ({ children }: { children: TElement[] }) =>
  children.map((block) => `${'.'.repeat(Number(block.indent ?? 0))}${NodeApi.string(block)}`)

test('hides what is indented below a closed toggle', () => {
  const editor = openLines('> a', '.b', '..> c', '...d', '.- item', '..- deep', 'e', '.f')
  const folded = () =>
    editor.children.flatMap((block, index) => (togglesOf(editor).folded.has(block) ? index : []))
  expect(folded()).toEqual([1, 2, 3])
  const [toggle] = editor.children
  if (toggle) flipToggle(editor, toggle)
  expect(folded()).toEqual([3])
})

test.each([
  ['closed', ['> a', '.b', '.c', 'd'], false, ['a', '.b', '.c', 'x', 'd']],
  ['open', ['> a', '.b', 'd'], true, ['a', '.x', '.b', 'd']],
])('Enter in a toggle that is %s', (_, lines, isOpen, result) => {
  const editor = openLines(...lines)
  const [toggle] = editor.children
  if (toggle && isOpen) flipToggle(editor, toggle)
  editor.tf.select([0], { edge: 'end' })
  editor.tf.insertBreak()
  editor.tf.insertText('x')
  expect(linesOf(editor)).toEqual(result)
})

test('Enter over words that begin in a toggle leaves it the rest of its content', () => {
  const editor = openLines('> one', '.two', '.c', 'd')
  setOpen(editor, editor.children, true)
  editor.tf.select({ anchor: { path: [0, 0], offset: 1 }, focus: { path: [1, 0], offset: 1 } })
  editor.tf.insertBreak()
  expect(linesOf(editor)).toEqual(['o', '.wo', '.c', 'd'])
})

test('Enter over words that end in a toggle leaves its content as it is', () => {
  const editor = openLines('one', '> two', '.c', 'd')
  setOpen(editor, editor.children, true)
  editor.tf.setNodes({ type: 'h2' }, { at: [2] })
  editor.tf.select({ anchor: { path: [0, 0], offset: 1 }, focus: { path: [1, 0], offset: 1 } })
  editor.tf.insertBreak()
  expect(editor.children.map((block) => [block.type, NodeApi.string(block)])).toEqual([
    ['p', 'o'],
    ['p', 'wo'],
    ['h2', 'c'],
    ['p', 'd'],
  ])
})

test.each<[string, BlockKind, lines: string[], at: number, isOpen: boolean, result: string[]]>([
  ['a heading on the line of an open toggle', 'h1', ['> a', '.b', 'c'], 0, true, ['a', '.x', '.b', 'c']],
  ['a heading on the line of a closed one', 'h1', ['> a', '.b', 'c'], 0, false, ['a', '.b', 'x', 'c']],
  ['a heading inside', 'h1', ['> a', '.b', '.c'], 1, true, ['a', '.b', '.x', '.c']],
  ['a heading after an item', 'h1', ['> a', '..- b', '.c'], 1, true, ['a', '..b', '.x', '.c']],
  ['an item', 'disc', ['> a', '.b', '.c'], 1, true, ['a', '.b', '..x', '.c']],
  ['an item in an empty line', 'disc', ['> a', '.', '.c'], 1, true, ['a', '..x', '.c']],
  ['a callout', 'callout', ['> a', '.> b', '..c', '.d', 'e'], 2, true, ['a', '.b', '..c', '..x', '.d', 'e']],
])('what is inserted leaves a toggle its content: %s', (_, kind, lines, at, isOpen, result) => {
  const editor = openLines(...lines)
  if (isOpen) setOpen(editor, editor.children, true)
  editor.tf.select([at], { edge: 'end' })
  insertBlock(editor, kind)
  editor.tf.insertText('x')
  expect(linesOf(editor)).toEqual(result)
})

test.each<[BlockKind, lines: string[], result: string[]]>([
  ['disc', ['> a', '.b', '.c'], ['a', '..b', '.c']],
  ['p', ['> a', '..- b', '.c'], ['a', '.b', '.c']],
  ['h1', ['> a', '.> b', '...- c', '.d'], ['a', '.b', '...c', '.d']],
])('a line turned into %s stays in its toggle: %j', (kind, lines, result) => {
  const editor = openLines(...lines)
  setBlockType(editor, kind, { at: [1] })
  expect(linesOf(editor)).toEqual(result)
})

test.each<[lines: string[], at: number, reverse: boolean, result: string[]]>([
  [['> a', '.b', '.c', 'd'], 0, false, ['.a', '..b', '..c', 'd']],
  [['.> a', '..b', '.c'], 0, true, ['a', '.b', '.c']],
  [['> a', '.b', 'c'], 0, true, ['a', '.b', 'c']],
  [['.- a', '.- b', '..c', '.- d'], 1, false, ['.a', '..b', '...c', '.d']],
])('Tab moves a line with what belongs to it: %j', (lines, at, reverse, result) => {
  const editor = openLines(...lines)
  editor.tf.select([at], { edge: 'end' })
  editor.tf.tab({ reverse })
  expect(linesOf(editor)).toEqual(result)
})

test('a toggle that is selected as a whole is indented with its tables', () => {
  const editor = openLines('> a', '.b', '.c')
  editor.tf.select([1], { edge: 'end' })
  insertTableOfSize(editor, 1, 1)
  selectBlocks(editor, ['0'])
  indentSelectedBlocks(editor, 1)
  expect(levelsOf(editor)).toEqual([1, 2, 2, 2])
})

test('a toggle is removed with its content', () => {
  const editor = openLines('> a', '.b', 'c')
  selectBlocks(editor, ['0'])
  removeSelectedBlocks(editor)
  expect(linesOf(editor)).toEqual(['c'])
})

test('a table and a pasted line leave a toggle its content too', () => {
  const editor = openLines('> a', '.b', '.c', 'd')
  editor.tf.select([1], { edge: 'end' })
  insertTableOfSize(editor, 1, 1)
  expect(editor.children.map(({ type }) => type)).toEqual(['toggle', 'p', 'table', 'p', 'p'])
  selectBlocks(editor, ['1'])
  insertLineBehind(editor)
  expect(editor.children.map(({ indent }) => indent)).toEqual([undefined, 1, 1, 1, 1, undefined])
})

test('Backspace and Delete join visible lines only', () => {
  const editor = openLines('> a', '.b', 'c')
  editor.tf.select([2], { edge: 'start' })
  editor.tf.deleteBackward()
  expect(linesOf(editor)).toEqual(['ac', '.b'])
  const other = openLines('> a', '.b', 'c')
  other.tf.select([0], { edge: 'end' })
  other.tf.deleteForward()
  expect(linesOf(other)).toEqual(['ac', '.b'])
})

test.each(['deleteForward', 'deleteBackward'] as const)(
  'what belongs to a line that joins a closed toggle stays visible: %s',
  (key) => {
    const editor = openLines('> a', '.b', '.- c', '..- d', 'e')
    if (key === 'deleteForward') editor.tf.select([0], { edge: 'end' })
    else editor.tf.select([2], { edge: 'start' })
    for (let presses = 0; presses < 4 && editor.children.length === 5; presses++) editor.tf[key]()
    expect(linesOf(editor)[0]).toBe('ac')
    const at = editor.children.findIndex((block) => NodeApi.string(block) === 'd')
    expect(isFolded(editor, [at])).toBe(false)
  },
)

test('a toggle is moved with its content, and opens for what is dropped into it', () => {
  const editor = openLines('> a', '.b', 'c', '.d')
  startDrag(editor, 'block', withHeldBlocks(editor, [[0]]))
  const drag = currentDrag()
  if (drag) drop(editor, drag, { element: document.body, path: [2], side: 'after' })
  endDrag()
  expect(linesOf(editor)).toEqual(['c', 'a', '.b', '.d'])
  expect(isFolded(editor, [2])).toBe(true)
  startDrag(editor, 'block', [[3]])
  const second = currentDrag()
  if (second) drop(editor, second, { element: document.body, path: [2], side: 'before' })
  endDrag()
  expect(linesOf(editor)).toEqual(['c', 'a', '.d', '.b'])
  expect(isFolded(editor, [2])).toBe(false)
})

test.each([
  ['plain content', ['> a', '.b', '.c', 'd']],
  ['toggles in each other', ['> a', '.> b', '.> c', '..d', '.e', 'f', '> g', 'h']],
  ['lists', ['> a', '..- b', '...- c', '.- d', '.- e']],
  ['an empty line', ['> a', '.', 'b']],
])('what a toggle holds is still in it after saving and opening: %s', (_, lines) => {
  const editor = openLines(...lines)
  const reopened = openNote(storedNote(editor))
  expect(linesOf(reopened).map((line) => line.replace('\u200B', ''))).toEqual(linesOf(editor))
  expect(storedNote(reopened)).toBe(storedNote(editor))
})

test('a toggle in a column hides what follows it there, also after the note was stored', () => {
  const written = openLines('a', 'b')
  const columns = [
    { type: 'column', children: openLines('> c', '.d', 'f').children },
    { type: 'column', children: [{ type: 'p', children: [{ text: 'e' }] }] },
  ]
  written.tf.insertNodes({ type: 'column_group', children: columns }, { at: [1] })
  const editor = openNote(storedNote(written))
  expect(isFolded(editor, [1, 0, 2])).toBe(false)
  expect(isFolded(editor, [1, 0, 1])).toBe(true)
  expect(isFolded(editor, [1, 1, 0])).toBe(false)
  editor.tf.select([1, 0, 0], { edge: 'end' })
  editor.tf.insertBreak()
  editor.tf.insertText('x')
  expect(NodeApi.string(editor.children[1] ?? editor)).toBe('cdxfe')
  unfold(editor, [1, 0, 1])
  expect(isFolded(editor, [1, 0, 1])).toBe(false)
})

const levelsOf = ({ children }: { children: TElement[] }) => children.map(({ indent }) => indent ?? 0)

test.each<BlockKind>(['blockquote', 'code_block', 'code_drawing', 'action_three_columns'])(
  'a line turned into %s stays in its toggle, and so it is stored',
  (kind) => {
    const editor = openLines('> a', '.b', '.c', 'd')
    setBlockType(editor, kind, { at: [1] })
    expect(levelsOf(editor)).toEqual([0, 1, 1, 0])
    expect(levelsOf(openNote(storedNote(editor)))).toEqual([0, 1, 1, 0])
    if (kind === 'action_three_columns') return
    setBlockType(editor, 'p', { at: [1] })
    expect(linesOf(editor)).toEqual(['a', '.b', '.c', 'd'])
  },
)

test('what is pasted or dropped into a toggle does not end it', () => {
  const editor = openLines('> a', '.b', '.c', 'd')
  editor.tf.select([1], { edge: 'end' })
  editor.tf.insertFragment(parseNote('x\n\n| y |\n| --- |\n\n- z'))
  expect(levelsOf(editor)).toEqual([0, 1, 1, 2, 1, 0])
  startDrag(editor, 'block', [[5]])
  const drag = currentDrag()
  if (drag) drop(editor, drag, { element: document.body, path: [1], side: 'after' })
  endDrag()
  expect(levelsOf(editor)).toEqual([0, 1, 1, 1, 2, 1])
})

test.each([
  [['> a', '.b', '.c', 'd'], 1, [0, 1, 1, 2, 1, 0]],
  [['> a', '.b', 'd'], 1, [0, 1, 1, 2, 0]],
  [['> a', '.', '.c'], 1, [0, 1, 2, 1, 1]],
  [['> a', '.b'], 1, [0, 1, 1, 2, 1]],
])('an imported or generated text does not end a toggle: %j', (lines, at, levels) => {
  const editor = openLines(...lines)
  editor.tf.select([at], { edge: 'end' })
  insertBlocks(editor, parseNote('# x\n\n- z'))
  expect(levelsOf(editor)).toEqual(levels)
})

test('people write on beside an imported list, and not in its last item', () => {
  const editor = openLines('a')
  editor.tf.select([0], { edge: 'end' })
  insertBlocks(editor, parseNote('- z\n\n  more'))
  expect(levelsOf(editor)).toEqual([0, 1, 2, 0])
})

test('what is written on a picture in a toggle stays there', () => {
  const editor = openLines('> a', '.b', '.c', 'd')
  editor.tf.replaceNodes({ type: 'img', url: 'x', indent: 1, children: [{ text: '' }] }, { at: [1] })
  editor.tf.select([1])
  moveCaretBehindVoid(editor)
  editor.tf.insertText('x')
  expect(linesOf(editor)).toEqual(['a', '.', '.x', '.c', 'd'])
})

test('a line that leaves a quote stays in the toggle around it', () => {
  const editor = openLines('> a', '.b', '.c', 'd')
  setBlockType(editor, 'blockquote', { at: [1] })
  editor.tf.select([1], { edge: 'end' })
  editor.tf.insertBreak()
  editor.tf.insertBreak()
  editor.tf.insertText('x')
  expect(linesOf(editor)).toEqual(['a', '.b', '.x', '.c', 'd'])
})

test.each(['```', '> ', '---', '# '])('typing "%s" does not end a toggle', (marker) => {
  const editor = openLines('> a', '.', '.c')
  editor.tf.select([1])
  for (const character of marker) editor.tf.insertText(character)
  expect(levelsOf(editor).slice(1)).not.toContain(0)
})
