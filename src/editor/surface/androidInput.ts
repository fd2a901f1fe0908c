import { type Path, PathApi, type SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import {
  EDITOR_TO_PENDING_ACTION,
  EDITOR_TO_PENDING_DIFFS,
  EDITOR_TO_PENDING_SELECTION,
  IS_FIREFOX,
} from 'slate-dom'
import { syncSelection } from './caret/syncSelection.ts'
import { renderNow } from './renderNow.tsx'

/**
 * Keyboards on Android compose every word, and change the DOM without usable events. The framework keeps what was typed
 * there, and where the caret went, until it applies both to the note.
 */
export const hasAndroidKeyboard = /Android/.test(navigator.userAgent)

// The types of the two packages describe the same editor, but don't match.
const texts: WeakMap<object, { path: Path }[]> = EDITOR_TO_PENDING_DIFFS
const actions: WeakMap<object, unknown> = EDITOR_TO_PENDING_ACTION
const selections: WeakMap<object, unknown> = EDITOR_TO_PENDING_SELECTION

export const hasPendingInput = (editor: SlateEditor): boolean =>
  !!texts.get(editor)?.length || !!actions.get(editor)

/**
 * Forgets what was typed into a text node, for a change that replaces it. If the editor rendered meanwhile, the framework
 * would insert it once more.
 */
export function forgetPendingInput(editor: SlateEditor, path: Path) {
  const others = texts.get(editor)?.filter((text) => !PathApi.equals(text.path, path))
  if (others) texts.set(editor, others)
  actions.delete(editor)
  selections.delete(editor)
}

/**
 * The framework focuses the text once more in the frame after a change. By then, a field may have opened for what people
 * type next, such as that of a tag.
 */
export function leaveFocus(surface: HTMLElement) {
  const focus = surface.focus.bind(surface)
  surface.focus = (options) => {
    // Only that call has no options.
    if (options || document.activeElement === document.body) focus(options)
  }
}

/**
 * Deletes the selection before a composed text takes its place, as the framework does on other systems. Where a phrase replaces
 * all words of a paragraph, Chromium would remove their element, and the caret would jump to the beginning of the note. Returns
 * a cleanup function.
 */
export function deleteBeforeComposing(editor: PlateEditor, surface: HTMLElement): () => void {
  // Firefox selects and composes each word that is touched, and would lose its format.
  if (!hasAndroidKeyboard || IS_FIREFOX) return () => {}
  const start = ({ target }: Event) => {
    // Not for the fields in the text.
    if (target !== surface) return
    syncSelection(editor)
    if (editor.api.isCollapsed()) return
    editor.tf.deleteFragment()
    renderNow(editor)
  }
  surface.addEventListener('compositionstart', start)
  return () => surface.removeEventListener('compositionstart', start)
}
