import type { SlateEditor, TRange } from 'platejs'

/**
 * Reads the DOM selection into the editor, which otherwise follows it with a delay of up to 100 ms. Returns it as it was read:
 * the editor may select more.
 */
export function syncSelection(editor: SlateEditor): TRange | undefined {
  const selection = window.getSelection()
  if (!selection?.rangeCount || !editor.api.isFocused()) return
  const range = editor.api.toSlateRange(selection, { exactMatch: false, suppressThrow: true })
  if (!range) return
  editor.tf.select(range)
  return range
}

/** Shows the editor's selection in the page. */
export function showSelection({ selection, api }: SlateEditor) {
  const anchor = selection && api.toDOMPoint(selection.anchor)
  const focus = selection && api.toDOMPoint(selection.focus)
  if (anchor && focus) window.getSelection()?.setBaseAndExtent(...anchor, ...focus)
}
