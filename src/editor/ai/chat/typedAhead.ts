import type { PlateEditor } from 'platejs/react'
import { AiChatPlugin } from './AiChatPlugin.ts'
import { typeWish } from './openAi.ts'
import { wishOf, wordsForNote } from './wish.ts'
import { writeOnBelow } from './writeOn.ts'

/** Takes a key for the prompt, whose field has not appeared yet. */
export function typeAhead(editor: PlateEditor, key: string) {
  if (editor.getOption(AiChatPlugin, 'isEntered')) {
    // Who types on after Enter writes the note.
    if (key.length === 1 && wordsForNote(editor)) writeOnBelow(editor, key)
    return
  }
  const wish = wishOf(editor)
  if (key === 'Enter') editor.setOption(AiChatPlugin, 'isEntered', true)
  else typeWish(editor, key === 'Backspace' ? wish.slice(0, -1) : wish + key)
}
