import type { PlateEditor } from 'platejs/react'
import { createNoteEditor } from './createNoteEditor.ts'
import { runShortcut } from './surface/keyboard/shortcuts.ts'
import { editorMarkdown } from './writing/saving/editorMarkdown.ts'

const caret = '‸'

/** Opens a note for a test without rendering it. The caret is at its "‸", or a selection between two, or at the end. */
export function openNote(markdown: string): PlateEditor {
  const editor = createNoteEditor(markdown)
  const [anchor, focus = anchor] = [takeCaret(editor), takeCaret(editor)]
  editor.tf.select(anchor && focus ? { anchor, focus } : editor.api.end([]))
  editor.history = { undos: [], redos: [] }
  return editor
}

/** Removes the next "‸", and returns where it was. */
export function takeCaret(editor: PlateEditor) {
  const [leaf, path] = editor.api.node({ at: [], match: ({ text }) => String(text).includes(caret) }) ?? []
  if (!path) return undefined
  const point = { path, offset: String(leaf?.text).indexOf(caret) }
  editor.tf.delete({ at: { anchor: point, focus: { path, offset: point.offset + 1 } } })
  return point
}

/** Runs the shortcut for some keys, such as "mod+alt+8". */
export function pressKeys(editor: PlateEditor, keys: string) {
  const [key = '', ...modifiers] = keys.split('+').reverse()
  const event = new KeyboardEvent('keydown', {
    key,
    code: /\d/.test(key) ? `Digit${key}` : '',
    ctrlKey: modifiers.includes('mod'),
    altKey: modifiers.includes('alt'),
    shiftKey: modifiers.includes('shift'),
  })
  if (!runShortcut(editor, event)) throw new Error(`No shortcut for ${keys}`)
}

/** The note as it would be stored, without the ids of callouts and media. */
export const storedNote = (editor: PlateEditor): string =>
  editorMarkdown(editor, '').replace(/ id="[\w-]{10}"/g, '')
