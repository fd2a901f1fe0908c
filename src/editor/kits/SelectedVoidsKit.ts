import type { SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { moveCaretBehindVoid } from '../surface/caret/moveCaretBehindVoid.ts'
import { renderNow } from '../surface/renderNow.tsx'
import { updateSelectedVoids } from '../surface/selectedVoids.ts'

/** Tracks which void elements are selected, and lets text typed on a void block go behind it. */
export const SelectedVoidsKit = [
  createPlatePlugin({
    key: 'selectedVoids',
    handlers: {
      onChange: ({ editor }) => updateSelectedVoids(editor),
      onKeyDown: ({ editor, event: { key } }) => {
        const [element] = editor.api.void() ?? []
        // The browser finds no line around the caret in a tag, and these keys would do nothing.
        if (element && editor.api.isInline(element) && /^(Enter|Home|End|Arrow(Up|Down))$/.test(key)) {
          moveCaretBehindVoid(editor)
          renderNow(editor)
        }
      },
    },
  }).overrideEditor(({ editor, api: { unhangRange }, tf: { insertText, insertFragment } }) => ({
    api: {
      // The framework would leave the last words before a void element that a selection ends in.
      unhangRange: (range, options) => {
        const [element] = editor.api.void({ at: editor.api.edges(range)?.[1] }) ?? []
        // A tag or a formula is no next line, but belongs to the selected words.
        const isInLine = element && editor.api.isInline(element)
        return isInLine ? range : unhangRange(range, { ...options, voids: true })
      },
    },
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
