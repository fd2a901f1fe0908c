import type { PlateEditor } from 'platejs/react'
import type { KeyboardEvent } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { dismissAi } from './openAi.ts'
import { wordsForNote } from './wish.ts'

type Key = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'metaKey' | 'nativeEvent' | 'preventDefault'>

/**
 * For letters typed while the AI answers, or beside its answer: if a space has opened the menu, they go into the note, behind
 * what was typed before. A space would press the focused button, and accept the answer.
 */
export function writeOn(editor: PlateEditor, event: Key) {
  const words = wordsForNote(editor)
  const isTyped = event.key.length === 1 && !event.ctrlKey && !event.metaKey
  if (!words || !isTyped || isForInputMethod(event.nativeEvent)) return
  event.preventDefault()
  dismissAi(editor)
  editor.tf.insertBreak()
  // At the start of a line, a space would open the menu again, and the next words would go there.
  if (event.key !== ' ') editor.tf.insertText(event.key)
}
