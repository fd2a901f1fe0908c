import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { createNoteEditor } from './createNoteEditor.ts'

test.each([
  ['undo of a joined line', ({ tf }: PlateEditor) => tf.deleteBackward('character'), ['undo']],
  ['redo of a line break', ({ tf }: PlateEditor) => tf.insertBreak(), ['undo', 'redo']],
] as const)('all blocks have ids of their own after the %s', (_, edit, steps) => {
  const editor = createNoteEditor('one\n\ntwo')
  editor.tf.select({ path: [1, 0], offset: 0 })
  edit(editor)
  for (const step of steps) editor.tf[step]()
  const ids = editor.children.map(({ id }) => id)
  expect(ids).not.toContain(undefined)
  expect(new Set(ids).size).toBe(ids.length)
})

test('a joined line has its id again after undo, by which an open toggle stays open', () => {
  const editor = createNoteEditor('one\n\ntwo')
  const ids = () => editor.children.map(({ id }) => id)
  const before = ids()
  editor.tf.select({ path: [1, 0], offset: 0 })
  editor.tf.deleteBackward('character')
  editor.tf.undo()
  expect(ids()).toEqual(before)
})

test('of two callouts with one id, as in a text put together elsewhere, the first keeps it', () => {
  const callout = '<callout icon="x" id="a">\n\nb\n\n</callout>'
  const ids = createNoteEditor(`${callout}\n\n${callout}`).children.map(({ id }) => id)
  expect(ids[0]).toBe('a')
  expect(new Set(ids).size).toBe(ids.length)
})
