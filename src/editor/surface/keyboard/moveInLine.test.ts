import { expect, test } from 'vitest'
import { openNote } from '../../testNote.ts'
import { moveInLine } from './moveInLine.ts'

test.each([
  ['an English line of an Arabic quote', '> مرحبا\n>\n> He‸llo', 'ArrowRight', 3],
  ['an Arabic line of an English quote', '> Hello\n>\n> مر‸حبا', 'ArrowRight', 1],
  ['a line whose address is no text', 'https://a.b مر‸حبا', 'ArrowLeft', 4],
  ['a line that the framework understands', '> مرحبا\n>\n> أه‸لا', 'ArrowRight', undefined],
])('the caret moves as the arrow points: %s', (_, markdown, key, offset) => {
  const editor = openNote(markdown)
  const moved = moveInLine(editor, new KeyboardEvent('keydown', { key }))
  expect(moved && editor.selection?.focus.offset).toBe(offset ?? false)
})
