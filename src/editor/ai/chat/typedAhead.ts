import type { PlateEditor } from 'platejs/react'
import { typeWish } from './openAi.ts'
import { wishOf } from './wish.ts'

/** Editors whose menu gets an Enter as soon as its field appears. */
const entered = new WeakSet<PlateEditor>()

/** Takes a key for the prompt, whose field has not appeared yet. */
export function typeAhead(editor: PlateEditor, key: string) {
  if (entered.has(editor)) return
  const wish = wishOf(editor)
  if (key === 'Enter') entered.add(editor)
  else typeWish(editor, key === 'Backspace' ? wish.slice(0, -1) : wish + key)
}

export const takeEnter = (editor: PlateEditor): boolean => entered.delete(editor)
