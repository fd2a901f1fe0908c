import { PathApi, type TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { focusNow } from '../surface/showNow.ts'
import type { CancelReason } from './ComboboxContext.ts'

/**
 * Takes the field of a combobox out of the document again. Like its coming it leaves no trace in the history:
 * undoing past it would open it anew.
 */
export function removeInput(editor: PlateEditor, element: TElement) {
  const at = editor.api.findPath(element)
  if (at) editor.tf.withoutSaving(() => editor.tf.removeNodes({ at }))
}

/** Ends a combobox without a choice: what was typed stays as text, except where Backspace took it back. */
export function cancelInput(editor: PlateEditor, element: TElement, typed: string, reason: CancelReason) {
  const path = editor.api.findPath(element)
  if (!path) return
  // There is text on both sides of the field. What stands before it stays where it is.
  const before = editor.api.end(PathApi.previous(path) ?? path)
  removeInput(editor, element)
  if (reason !== 'backspace') editor.tf.insertText(typed, { at: before })
  if (reason === 'blur' || reason === 'deselect') return
  if (reason === 'arrowLeft' || reason === 'arrowRight') editor.tf.move({ reverse: reason === 'arrowLeft' })
  focusNow(editor)
}
