import type { SlateEditor } from 'platejs'

const editors = new WeakSet<SlateEditor>()

/** Applies operations without normalizing what they touch, neither now nor with the next edit. */
export function withoutDirtyPaths(editor: SlateEditor, change: () => void) {
  editors.add(editor)
  try {
    editor.tf.withoutSaving(change)
  } finally {
    editors.delete(editor)
  }
}

/** Whether such operations are being applied. */
export const hasNoDirtyPaths = (editor: SlateEditor) => editors.has(editor)
