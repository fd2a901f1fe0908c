import type { PlateEditor } from 'platejs/react'
import { expect, onTestFinished, test } from 'vitest'
import { askAi } from '../../randomWriting/askAi.ts'
import { openNote, storedNote } from '../../testNote.ts'
import { setAiOpener } from '../../writing/askAi.ts'
import type { AiChat } from './AiChat.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { settleAi } from './focusDecision.ts'
import { dismissAi, leaveAi, showAi } from './openAi.ts'
import { typeAhead } from './typedAhead.ts'
import { changeWish, wishOf } from './wish.ts'
import { writeOn } from './writeOn.ts'

/** Opens a note with an AI, presses a space in a new line at its end, and types a request behind it. */
function typeBehindSpace(wish: string, note = ''): PlateEditor {
  const editor = openNote(note)
  onTestFinished(setAiOpener(editor, () => showAi(editor)))
  if (note) editor.tf.insertBreak()
  editor.tf.insertText(' ')
  changeWish(editor, wish)
  return editor
}

/** Changes the chat as a command does. */
function ask(editor: PlateEditor, change: Partial<AiChat>, isFreeRequest = true) {
  const question = { id: 'q', role: 'user' as const, parts: [] }
  const chat = { ...editor.getOption(AiChatPlugin, 'chat'), messages: [question], ...change }
  editor.setOptions(AiChatPlugin, { chat, isFreeRequest })
}

test('words typed behind a space come back', () => {
  const editor = typeBehindSpace('my heart is fine.', 'Dear Anna,')
  askAi(editor, 'write')
  dismissAi(editor)
  expect(storedNote(editor)).toBe('Dear Anna,\n\n&#x20;my heart is fine.')
})

test.each([
  ['', 'Dear Ben,\n\n&#x20;write a poem'],
  ['See you.', 'Dear Ben,\n\n&#x20;write a poem\n\nSee you.'],
])(
  'a request that failed stands in its own line before the note can be sent, also with %j there since',
  (since, note) => {
    const editor = typeBehindSpace('write a poem', 'Dear Ben,')
    ask(editor, { status: 'error', error: new Error() })
    editor.tf.insertText(since)
    expect(settleAi(editor)).toBe('note-not-sent')
    expect(storedNote(editor)).toBe(note)
    expect(settleAi(editor)).toBeUndefined()
    expect(storedNote(editor)).toBe(note)
  },
)

test('what was typed to find a command stays out of the note, whether it has failed or not', () => {
  for (const status of ['ready', 'error'] as const) {
    const editor = typeBehindSpace('conti')
    ask(editor, { status }, false)
    expect(settleAi(editor)).toBeUndefined()
    expect(storedNote(editor)).toBe('')
  }
})

test('a request that was left in the menu waits there until its note is sent, and comes into no line that begins with a space', () => {
  const editor = openNote('')
  onTestFinished(setAiOpener(editor, () => showAi(editor)))
  showAi(editor)
  changeWish(editor, 'Explain why')
  leaveAi(editor)
  editor.tf.insertText(' ')
  changeWish(editor, 'Dear Ben')
  leaveAi(editor)
  expect(storedNote(editor)).toBe('&#x20;Dear Ben')
  showAi(editor)
  expect(wishOf(editor)).toBe('Explain why')
  leaveAi(editor)
  expect(settleAi(editor)).toBeUndefined()
  showAi(editor)
  expect(wishOf(editor)).toBe('')
})

test.each([true, false])(
  'a space while the AI thinks goes on in a new line, and opens no menu that would take the next words: %j',
  (isFreeRequest) => {
    const editor = typeBehindSpace('C')
    ask(editor, { status: 'submitted' }, isFreeRequest)
    const nativeEvent = new KeyboardEvent('keydown', { key: ' ' })
    writeOn(editor, { key: ' ', ctrlKey: false, metaKey: false, nativeEvent, preventDefault: () => {} })
    editor.tf.insertText('Yours')
    expect(storedNote(editor)).toBe('&#x20;C\n\nYours')
  },
)

test.each([
  ['go on in a new line', ['Y'], '&#x20;Hi\n\nY'],
  ['are there if the menu can’t load', [], '&#x20;Hi'],
])('words typed before the menu has loaded %s, and no later menu sends them', (_, keys, note) => {
  const editor = typeBehindSpace('')
  for (const key of ['H', 'i', 'Enter', ...keys]) typeAhead(editor, key)
  if (keys.length === 0) leaveAi(editor)
  expect(storedNote(editor)).toBe(note)
  expect([editor.getOption(AiChatPlugin, 'isEntered'), wishOf(editor)]).toEqual([false, ''])
})
