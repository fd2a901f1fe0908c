import { createPlatePlugin } from 'platejs/react'
import { hasSplitTexts } from '../comments/hasSplitTexts.ts'
import {
  continuesDeleting,
  continuesTyping,
  prepareEdit,
  recordSuggestions,
  rememberStart,
} from './recordSuggestions.ts'
import { SuggestionLeaf } from './SuggestionLeaf.tsx'
import { SuggestionPlugin } from './SuggestionPlugin.ts'
import { isInRemovedBox } from './takeOutRemoved.ts'

/** Edits that are suggestions until somebody accepts or rejects them. */
export const SuggestionKit = [
  SuggestionPlugin.configure({ node: { isLeaf: true, component: SuggestionLeaf } }),
  createPlatePlugin({ key: 'suggestionRecording' }).overrideEditor(
    ({
      editor,
      api: { onChange },
      tf: { apply, deleteBackward, deleteForward, deleteFragment, insertBreak, insertFragment, insertText },
    }) => ({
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
          if (!options?.at && isInRemovedBox(editor)) prepareEdit(editor)
          // The "**" before a word is a text of its own, and would be gone before the typing rule has made the word bold.
          const insert = () =>
            hasSplitTexts(editor)
              ? editor.tf.withoutNormalizing(() => insertText(text, options))
              : insertText(text, options)
          if (!options?.at && continuesTyping(editor, text)) editor.tf.withMerging(insert)
          else insert()
        },
        deleteBackward: (unit) => {
          const remove = () => {
            prepareEdit(editor)
            deleteBackward(unit)
          }
          if (continuesDeleting(editor)) editor.tf.withMerging(remove)
          else remove()
        },
        deleteForward: (unit) => {
          prepareEdit(editor)
          deleteForward(unit)
        },
        deleteFragment: (options) => {
          prepareEdit(editor)
          deleteFragment(options)
        },
        insertFragment: (fragment, options) => {
          if (!options?.at) prepareEdit(editor)
          insertFragment(fragment, options)
        },
        insertBreak: () => {
          prepareEdit(editor)
          insertBreak()
        },
      },
    }),
  ),
]
