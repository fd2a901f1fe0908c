import { createPlatePlugin } from 'platejs/react'
import { hasSplitTexts } from '../discussions/hasSplitTexts.ts'
import { SuggestionLeaf } from './SuggestionLeaf.tsx'
import { SuggestionPlugin } from './SuggestionPlugin.ts'
import { skipRemoved } from './skipRemoved.ts'
import { recordSuggestions, rememberStart } from './suggestionRecording.ts'

/** Edits that are suggestions until somebody accepts or rejects them. */
export const SuggestionKit = [
  SuggestionPlugin.configure({ node: { isLeaf: true, component: SuggestionLeaf } }),
  createPlatePlugin({ key: 'suggestionRecording' }).overrideEditor(
    ({ editor, api: { onChange }, tf: { apply, deleteBackward, deleteForward, insertText } }) => ({
      api: {
        onChange: (options) => {
          recordSuggestions(editor)
          onChange(options)
        },
      },
      transforms: {
        apply: (operation) => {
          if (operation.type !== 'set_selection') rememberStart(editor)
          apply(operation)
        },
        insertText: (text, options) => {
          // The "**" before a word is a text of its own, and would be gone before the typing rule has made the word bold.
          if (!hasSplitTexts(editor)) insertText(text, options)
          else editor.tf.withoutNormalizing(() => insertText(text, options))
        },
        deleteBackward: (unit) => {
          skipRemoved(editor, 'backward')
          deleteBackward(unit)
        },
        deleteForward: (unit) => {
          skipRemoved(editor, 'forward')
          deleteForward(unit)
        },
      },
    }),
  ),
]
