import type { SlateEditor } from 'platejs'

interface TypedAhead {
  text: string
  /** Whether Enter was pressed behind it. */
  isEntered: boolean
}

const typed = new WeakMap<SlateEditor, TypedAhead>()

const nothing: TypedAhead = { text: '', isEntered: false }

/** Keeps a key for the prompt, whose field has not appeared yet. */
export function typeAhead(editor: SlateEditor, key: string) {
  const { text, isEntered } = typed.get(editor) ?? nothing
  if (isEntered) return
  if (key === 'Enter') typed.set(editor, { text, isEntered: true })
  else typed.set(editor, { text: key === 'Backspace' ? text.slice(0, -1) : text + key, isEntered })
}

export function takeTypedAhead(editor: SlateEditor): TypedAhead {
  const keys = typed.get(editor) ?? nothing
  typed.delete(editor)
  return keys
}
