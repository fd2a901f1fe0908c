import type { SlateEditor } from 'platejs'

/** The field that takes the keys while blocks are selected. */
const fields = new WeakMap<SlateEditor, HTMLElement>()

export const setSelectionField = (editor: SlateEditor, field: HTMLElement) => {
  fields.set(editor, field)
}

export const selectionField = (editor: SlateEditor) => fields.get(editor)

/** Leaves the text, so that keys act on the selected blocks. */
export function focusBlockSelection(editor: SlateEditor) {
  const field = fields.get(editor)
  if (!field) return
  editor.tf.blur()
  field.focus({ preventScroll: true })
}
