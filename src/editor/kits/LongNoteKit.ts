import { createPlatePlugin } from 'platejs/react'
import { deleteEverything } from '../opening/deleteEverything.ts'
import { UnreadSpace } from '../opening/UnreadSpace.tsx'
import { readNow, unreadTexts } from '../opening/unreadTexts.ts'
import { showNow } from '../surface/showNow.ts'

/** Keeps a long note whole while its middle is still being read, and quick when all of it changes. */
export const LongNoteKit = [
  createPlatePlugin({
    key: 'longNote',
    render: { afterEditable: UnreadSpace },
    handlers: {
      onChange: ({ editor }) => {
        const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
        const [first] = start?.path ?? []
        const [last] = end?.path ?? []
        if (first === undefined || last === undefined) return
        if (!readNow(editor, (text) => text.readAround(first, last)) || first === last) return
        // The page moves blocks to make room, and its selection breaks off at those that it moves.
        const { selection } = editor
        editor.tf.deselect()
        if (selection) editor.tf.select(selection)
        showNow(editor)
      },
    },
  }).overrideEditor(
    ({
      editor,
      api: { getDirtyPaths },
      tf: { apply, deleteFragment, insertText, insertBreak, insertFragment },
    }) => ({
      api: {
        // The middle of a note is taken as it was read, like its start and its end. Put in order, it would be changed.
        getDirtyPaths: (operation) => (unreadTexts.get(editor)?.isInserting ? [] : getDirtyPaths(operation)),
      },
      transforms: {
        apply: (operation) => {
          unreadTexts.get(editor)?.follow(operation)
          apply(operation)
        },
        deleteFragment: (options) => {
          if (!deleteEverything(editor)) deleteFragment(options)
        },
        insertText: (text, options) => {
          if (!options?.at) deleteEverything(editor)
          insertText(text, options)
        },
        insertBreak: () => {
          deleteEverything(editor)
          insertBreak()
        },
        insertFragment: (fragment, options) => {
          if (!options?.at) deleteEverything(editor)
          insertFragment(fragment, options)
        },
      },
    }),
  ),
]
