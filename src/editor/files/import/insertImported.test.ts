import type { PlateEditor } from 'platejs/react'
import { expect, test } from 'vitest'
import { parseNote } from '../../markdown/parseNote.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { insertImported } from './insertImported.ts'

test.each([
  ['nobody goes on', () => {}, 'one\n\nnew\n\n!two'],
  ['they write on there', ({ tf }) => tf.insertText(' more'), 'one more!\n\nnew\n\ntwo'],
  ['they write elsewhere', ({ api, tf }) => tf.select(api.end([1])), 'one\n\nnew\n\ntwo!'],
] satisfies [string, (editor: PlateEditor) => void, string][])(
  'a file is inserted where people chose it, and leaves them where they write, if %s',
  async (_, goOn, stored) => {
    const editor = openNote('one‸\n\ntwo')
    const place = editor.selection && editor.api.rangeRef(editor.selection, { affinity: 'backward' })
    goOn(editor)
    await insertImported(editor, parseNote('new'), place)
    editor.tf.insertText('!')
    expect(storedNote(editor)).toBe(stored)
  },
)
