import { expect, test } from 'vitest'
import { openNote, storedNote } from '../../testNote.ts'
import { insertCode } from './insertCode.ts'

test.each([
  ['one line', '1', '```\na1!b\n```'],
  ['two lines', '1\n2', '```\na1\n2!b\n```'],
  ['several, with empty ones', '1\r\n\r\n  3\n', '```\na1\n\n  3\n!b\n```'],
])('pasted code of %s stands at the caret, which is behind it', (_, text, result) => {
  const editor = openNote('```\na‸x‸b\n```')
  insertCode(editor, text)
  editor.tf.insertText('!')
  expect(storedNote(editor)).toBe(result)
  editor.undo()
  expect(storedNote(editor)).toBe('```\naxb\n```')
})

test('thousands of lines are pasted at once', () => {
  const editor = openNote('```\n‸\n```')
  const log = Array.from({ length: 3000 }, (_, line) => `line ${line}`).join('\n')
  insertCode(editor, log)
  expect(storedNote(editor)).toBe(`\`\`\`\n${log}\n\`\`\``)
  // Two for each line would take ten times as long.
  expect(editor.operations.length).toBeLessThan(3100)
})
