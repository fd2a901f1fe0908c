import type { PlateEditor } from 'platejs/react'
import type { KeyboardEvent } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { hideAi } from './openAi.ts'
import { wordsForNote } from './wish.ts'

/**
 * For letters typed while the AI answers: if a space has opened the menu, they go into the note, behind what was typed before.
 * Another space still presses the focused button.
 */
export function writeOn(editor: PlateEditor, event: KeyboardEvent) {
  const words = wordsForNote(editor)
  const isTyped = event.key.length === 1 && event.key !== ' ' && !event.ctrlKey && !event.metaKey
  // A finished answer waits for a decision.
  const isFinished = editor.getOption(AiChatPlugin, 'chat').status === 'ready'
  if (!words || !isTyped || isFinished || isForInputMethod(event.nativeEvent)) return
  event.preventDefault()
  hideAi(editor)
  editor.tf.insertText(words)
  editor.tf.insertBreak()
  editor.tf.insertText(event.key)
}
