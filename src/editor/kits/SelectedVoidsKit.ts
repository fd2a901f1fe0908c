import type { SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { moveCaretBehindVoid } from '../surface/caret/moveCaretBehindVoid.ts'
import { updateSelectedVoids } from '../surface/selectedVoids.ts'

/** Tracks which void elements are selected, and lets text typed on a void block go behind it. */
export const SelectedVoidsKit = [
  createPlatePlugin({
    key: 'selectedVoids',
    handlers: { onChange: ({ editor }) => updateSelectedVoids(editor) },
  }).overrideEditor(({ editor, tf: { insertText, insertFragment } }) => ({
    transforms: {
      insertText: (text, options) => {
        if (!options?.at) leaveVoid(editor)
        insertText(text, options)
      },
      insertFragment: (fragment, options) => {
        if (!options?.at) leaveVoid(editor)
        insertFragment(fragment, options)
      },
    },
  })),
]

/** The framework would lose text that replaces a selection if this starts or ends in a void element. */
function leaveVoid(editor: SlateEditor) {
  const ends = (editor.api.isExpanded() && editor.selection && editor.api.edges(editor.selection)) || []
  if (ends.some((at) => editor.api.void({ at }))) editor.tf.deleteFragment()
  moveCaretBehindVoid(editor)
}
