/*
 * Suggests new content for two cells of a table and compares the stored Markdown with the note
 * before the decision, after it and after an undo.
 */
import { expect, test, vi } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'
import { rewriteCell } from './rewriteCell.ts'
import { acceptAnswer, discardAnswer } from './waitingAnswer.ts'

const table = '| a | b |\n| --- | --- |\n| teh **cat** | dog |'

test('cells change when the answer is accepted, all in one step of undo', () => {
  const editor = openNote(table)
  // Both paths lead into row 1, below the head: "teh **cat**" and "dog".
  const ids = [
    [0, 1, 0],
    [0, 1, 1],
  ].map((path) => String(editor.api.node(path)?.[0].id))
  const rewrite = () => {
    rewriteCell(editor, { id: ids[0] ?? '', content: 'the **cat**' })
    rewriteCell(editor, { id: ids[1] ?? '', content: 'dogs<br/>and more' })
  }
  rewrite()
  expect(storedNote(editor)).toBe(table)
  discardAnswer(editor)
  // The raw text of all nodes is compared here, since the stored note looks the same while an
  // answer waits.
  expect(editor.api.string([])).toBe('abteh catdog')

  rewrite()
  acceptAnswer(editor)
  expect(storedNote(editor)).toBe('| a | b |\n| --- | --- |\n| the **cat** | dogs<br/>and more |')
  editor.undo()
  expect(storedNote(editor)).toBe(table)
})

test('a cell that is gone changes nothing', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const editor = openNote(table)
  // An unknown id must warn, not throw.
  rewriteCell(editor, { id: 'gone', content: 'x' })
  expect(storedNote(editor)).toBe(table)
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('gone'))
})
