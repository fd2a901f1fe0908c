import { createPlatePlugin } from 'platejs/react'
import { moveCaretBehindVoid } from '../caret/moveCaretBehindVoid.ts'
import { updateSelectedVoids } from '../surface/selectedVoids.ts'

/** Tracks which void elements are selected, and lets text typed on a void block go behind it. */
export const SelectedVoidsKit = [
  createPlatePlugin({
    key: 'selectedVoids',
    handlers: { onChange: ({ editor }) => updateSelectedVoids(editor) },
  }).overrideEditor(({ editor, tf: { insertText, insertFragment } }) => ({
    transforms: {
      insertText: (text, options) => {
        if (!options?.at) moveCaretBehindVoid(editor)
        insertText(text, options)
      },
      insertFragment: (fragment, options) => {
        if (!options?.at) moveCaretBehindVoid(editor)
        insertFragment(fragment, options)
      },
    },
  })),
]
