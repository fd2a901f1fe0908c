import type { PlateEditor } from 'platejs/react'
import { showSelection, syncSelection } from './caret/syncSelection.ts'

/**
 * Grammar checkers put elements around words, and the framework throws when it places the caret there. They are removed before each
 * key and press; the checkers add them again. Returns a cleanup function.
 */
export function unwrapWords(editor: PlateEditor, surface: HTMLElement): () => void {
  const unwrap = () => {
    const wrapped = surface.querySelectorAll('[data-slate-string] > *')
    if (wrapped.length === 0) return
    const caret = syncSelection(editor)
    for (const text of new Set([...wrapped].map(({ parentElement }) => parentElement))) {
      text?.replaceChildren(text.textContent ?? '')
    }
    if (caret) showSelection(editor)
  }
  surface.addEventListener('keydown', unwrap, true)
  surface.addEventListener('pointerdown', unwrap, true)
  return () => {
    surface.removeEventListener('keydown', unwrap, true)
    surface.removeEventListener('pointerdown', unwrap, true)
  }
}
