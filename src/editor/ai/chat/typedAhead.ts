import type { PlateEditor } from 'platejs/react'
import { leaveAi, typeWish } from './openAi.ts'
import { wishOf, wordsForNote } from './wish.ts'
import { writeOnBelow } from './writeOn.ts'

/** Editors whose menu gets an Enter as soon as its field appears. */
const entered = new WeakSet<PlateEditor>()

/** Takes a key for the prompt, whose field has not appeared yet. */
export function typeAhead(editor: PlateEditor, key: string) {
  if (entered.has(editor)) {
    // Who types on after Enter writes the note.
    if (key.length === 1 && wordsForNote(editor) && takeEnter(editor)) writeOnBelow(editor, key)
    return
  }
  const wish = wishOf(editor)
  if (key === 'Enter') entered.add(editor)
  else typeWish(editor, key === 'Backspace' ? wish.slice(0, -1) : wish + key)
}

export const takeEnter = (editor: PlateEditor): boolean => entered.delete(editor)

/** For a menu that could not load: the next one that opens would send what was typed for this one. */
export function giveUpTypedAhead(editor: PlateEditor) {
  takeEnter(editor)
  leaveAi(editor)
}
