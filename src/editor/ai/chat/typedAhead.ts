import type { SlateEditor } from 'platejs'

const typed = new WeakMap<SlateEditor, string>()

/** Keeps a letter for the prompt, whose field has not appeared yet. */
export const typeAhead = (editor: SlateEditor, letter: string) =>
  typed.set(editor, (typed.get(editor) ?? '') + letter)

export function takeTypedAhead(editor: SlateEditor): string {
  const letters = typed.get(editor) ?? ''
  typed.delete(editor)
  return letters
}
