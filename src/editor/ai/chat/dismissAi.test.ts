import { expect, test } from 'vitest'
import { askAi } from '../../randomWriting/askAi.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { dismissAi } from './openAi.ts'
import { changeWish } from './wish.ts'

test('words typed behind a space come back', () => {
  const editor = openNote('Dear Anna,\n\n\u200B‸')
  editor.tf.select(editor.api.end([]))
  editor.setOptions(AiChatPlugin, { open: true, isOpenedBySpace: true })
  changeWish(editor, 'my heart is fine.')
  askAi(editor, 'write')
  dismissAi(editor)
  expect(storedNote(editor)).toContain('my heart is fine.')
  expect(storedNote(editor)).not.toContain('soft')
})
