import type { PlateEditor } from 'platejs/react'
import { IS_FIREFOX } from 'slate-dom'
import { revert } from './adoptForeignText.ts'
import { hasAndroidKeyboard } from './androidInput.ts'

/**
 * At the edge of a link, Firefox composes a word in a new element. The framework inserts the word into the note when the
 * composition ends, but fails if the caret is in an element that it doesn't know. So this removes the element before that.
 * Returns a cleanup function.
 */
export function removeComposedElements(editor: PlateEditor, surface: HTMLElement): () => void {
  if (!IS_FIREFOX || hasAndroidKeyboard) return () => {}
  let mutations: MutationRecord[] = []
  // What the browser changes is taken at each `input` event. The callback gets what has been rendered meanwhile.
  const observer = new MutationObserver(() => {})

  const start = () => observer.observe(surface, { childList: true, subtree: true })
  const collect = () => mutations.push(...observer.takeRecords())
  const end = () => {
    observer.disconnect()
    // Where the word replaces a selection, the framework does the same.
    if (editor.api.isCollapsed()) for (const mutation of mutations.reverse()) revert(mutation)
    mutations = []
  }

  surface.addEventListener('compositionstart', start, true)
  surface.addEventListener('input', collect, true)
  surface.addEventListener('compositionend', end, true)
  return () => {
    observer.disconnect()
    surface.removeEventListener('compositionstart', start, true)
    surface.removeEventListener('input', collect, true)
    surface.removeEventListener('compositionend', end, true)
  }
}
