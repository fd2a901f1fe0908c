import type { PlateEditor } from 'platejs/react'
import type { KeyboardEvent } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { returnWords } from './openAi.ts'
import { wordsForNote } from './wish.ts'

type Key = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'metaKey' | 'nativeEvent' | 'preventDefault'>

/**
 * For letters typed while the AI answers: if a space has opened the menu, they go into the note, behind what was typed before.
 */
export function writeOn(editor: PlateEditor, event: Key) {
  const words = wordsForNote(editor)
  const isTyped = event.key.length === 1 && !event.ctrlKey && !event.metaKey
  // A finished answer waits for a decision.
  const isFinished = editor.getOption(AiChatPlugin, 'chat').status === 'ready'
  if (!words || !isTyped || isFinished || isForInputMethod(event.nativeEvent)) return
  event.preventDefault()
  writeOnBelow(editor, event.key)
}

/** Closes the menu, and types a letter in a new line behind the words that return to the note. */
export function writeOnBelow(editor: PlateEditor, letter: string) {
  returnWords(editor)
  editor.tf.insertBreak()
  // At the start of a line, a space would open the menu again, and the next words would go there.
  if (letter !== ' ') editor.tf.insertText(letter)
}
