import type { SlateEditor } from 'platejs'

const openers = new WeakMap<SlateEditor, () => void>()

/** Gives an editor an AI, which the menus of the text open without knowing its code. Returns a cleanup function. */
export function setAiOpener(editor: SlateEditor, open: () => void): () => void {
  openers.set(editor, open)
  return () => {
    openers.delete(editor)
  }
}

export const hasAi = (editor: SlateEditor): boolean => openers.has(editor)

/** Opens the AI for the selection. Returns false for an editor without one. */
export function askAi(editor: SlateEditor): boolean {
  openers.get(editor)?.()
  return hasAi(editor)
}
