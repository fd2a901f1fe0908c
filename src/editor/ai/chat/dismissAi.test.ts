import { expect, onTestFinished, test } from 'vitest'
import { askAi } from '../../randomWriting/askAi.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { setAiOpener } from '../../writing/askAi.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { focusDecision } from './focusDecision.ts'
import { dismissAi, leaveAi, showAi } from './openAi.ts'
import { giveUpTypedAhead, takeEnter, typeAhead } from './typedAhead.ts'
import { changeWish, wishOf } from './wish.ts'
import { writeOn } from './writeOn.ts'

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

test.each([
  ['are sent with the note', '', '&#x20;my heart is fine.'],
  ['replace none that are selected', 'Dear ‸Anna‸, hello', 'Dear Anna my heart is fine., hello'],
])('words typed behind a space %s if the AI has failed', (_, before, note) => {
  const editor = openNote(before)
  const chat = { ...editor.getOption(AiChatPlugin, 'chat'), status: 'error' as const, error: new Error() }
  editor.setOptions(AiChatPlugin, { open: true, isOpenedBySpace: true, chat })
  changeWish(editor, 'my heart is fine.')
  expect(focusDecision(editor)).toBe(false)
  expect(storedNote(editor)).toBe(note)
})

test('a request that was left in the menu waits there, and comes into no line that begins with a space', () => {
  const editor = openNote('')
  onTestFinished(setAiOpener(editor, () => showAi(editor)))
  showAi(editor)
  changeWish(editor, 'Explain why')
  leaveAi(editor)
  editor.tf.insertText(' ')
  dismissAi(editor)
  expect(storedNote(editor)).toBe('')
  showAi(editor)
  expect(wishOf(editor)).toBe('Explain why')
})

test('a space while the AI thinks goes on in a new line, and opens no menu that would take the next words', () => {
  const editor = openNote('')
  editor.setOptions(AiChatPlugin, { open: true, isOpenedBySpace: true })
  changeWish(editor, 'my heart is fine.')
  editor.setOption(AiChatPlugin, 'chat', { ...editor.getOption(AiChatPlugin, 'chat'), status: 'submitted' })
  const nativeEvent = new KeyboardEvent('keydown', { key: ' ' })
  writeOn(editor, { key: ' ', ctrlKey: false, metaKey: false, nativeEvent, preventDefault: () => {} })
  editor.tf.insertText('Yours')
  expect(storedNote(editor)).toBe('&#x20;my heart is fine.\n\nYours')
})

test.each([
  ['go on in a new line', ['Y'], '&#x20;Hi\n\nY'],
  ['are there if the menu can’t load', [], '&#x20;Hi'],
])('words typed before the menu has loaded %s, and no later menu sends them', (_, keys, note) => {
  const editor = openNote('')
  editor.setOptions(AiChatPlugin, { open: true, isOpenedBySpace: true })
  for (const key of ['H', 'i', 'Enter', ...keys]) typeAhead(editor, key)
  if (keys.length === 0) giveUpTypedAhead(editor)
  expect(storedNote(editor)).toBe(note)
  expect([takeEnter(editor), wishOf(editor)]).toEqual([false, ''])
})

test('what was typed to find a command stays out of the note when its answer is discarded', () => {
  const editor = openNote('')
  editor.setOptions(AiChatPlugin, { open: true, isOpenedBySpace: true })
  changeWish(editor, 'conti')
  const answer = {
    id: 'a',
    role: 'assistant' as const,
    parts: [{ type: 'text' as const, text: 'It rained.' }],
  }
  const chat = editor.getOption(AiChatPlugin, 'chat')
  editor.setOption(AiChatPlugin, 'chat', { ...chat, messages: [answer], status: 'ready' })
  dismissAi(editor)
  expect(storedNote(editor)).toBe('')
})
