import type { SlateEditor } from 'platejs'
import { useLayoutEffect, useReducer } from 'react'
import { flushSync } from 'react-dom'

/** Renders a change synchronously, since the next key would otherwise be applied to the old DOM. */
export const renderNow = (editor: SlateEditor) => flushSync(() => editor.api.onChange())

/** Focuses the editor and places its caret synchronously, so that the next typed letters arrive there. */
export function focusNow(editor: SlateEditor) {
  renderNow(editor)
  focusAtOnce(editor)
}

/** Focuses the editor when a popup closes that has the focus. An item that removed itself has lost it already. */
export function focusAfter(editor: SlateEditor, popup: HTMLElement | null) {
  const { activeElement, body } = document
  if (activeElement === body || popup?.contains(activeElement)) focusNow(editor)
}

/** Focuses the editor after a wait, unless people write in another field by then. */
export function returnFocus(editor: SlateEditor) {
  if (isWritingElsewhere(editor)) renderNow(editor)
  else focusNow(editor)
}

export function isWritingElsewhere(editor: SlateEditor): boolean {
  const { activeElement } = document
  const isField = activeElement?.matches('input, textarea, [contenteditable="true"]') ?? false
  return (
    isField &&
    !activeElement?.closest('[data-ai-tools]') &&
    !editor.api.toDOMNode(editor)?.contains(activeElement)
  )
}

/**
 * The framework delays the focus while there are pending operations. Here these are rendered already, or about to be. Without
 * a caret, it would place one above everything that people have written.
 */
export function focusAtOnce(editor: SlateEditor) {
  if (!editor.selection) editor.tf.select(editor.api.end([]))
  const { operations } = editor
  editor.operations = []
  editor.tf.focus()
  editor.operations = operations
}

const triggers = new WeakMap<SlateEditor, () => void>()

/** Renders nothing. A synchronous state update in this component makes React flush the pending ones too. */
export function PendingRenders({ editor }: { editor: SlateEditor }) {
  const [, trigger] = useReducer((count: number) => count + 1, 0)
  useLayoutEffect(() => {
    triggers.set(editor, trigger)
  }, [editor])
  return null
}

/**
 * Renders pending changes synchronously. Each render restores the editor's last known selection, so one after a key has
 * moved the caret would move it back.
 */
export const flushPendingRenders = (editor: SlateEditor) => flushSync(() => triggers.get(editor)?.())
