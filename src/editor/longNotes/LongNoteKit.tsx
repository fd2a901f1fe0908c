import { PointApi, type SlateEditor } from 'platejs'
import { createPlatePlugin, useEditorRef, useEditorVersion } from 'platejs/react'
import { visibleRange } from '../caret/visibleRange.ts'
import { renderNow } from '../surface/renderNow.tsx'
import { parseNow, unparsedTexts } from './UnparsedText.ts'

/** Keeps edits correct while the middle of a long note is not parsed yet, and makes replacing all of it fast. */
export const LongNoteKit = [
  createPlatePlugin({
    key: 'longNote',
    render: { afterEditable: UnparsedSpacer },
    handlers: {
      onChange: ({ editor }) => {
        const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
        const [first] = start?.path ?? []
        const [last] = end?.path ?? []
        if (first === undefined || last === undefined) return
        if (!parseNow(editor, (text) => text.parseAround(first, last)) || first === last) return
        // Inserting moves DOM nodes, at which the browser cuts off its selection: set it again.
        const { selection } = editor
        editor.tf.deselect()
        if (selection) editor.tf.select(selection)
        renderNow(editor)
      },
    },
  }).overrideEditor(
    ({
      editor,
      api: { getDirtyPaths },
      tf: { apply, deleteFragment, insertText, insertBreak, insertFragment },
    }) => ({
      api: {
        // Parsed text is not normalized, as at the start and the end of the note: that could change the note.
        getDirtyPaths: (operation) =>
          unparsedTexts.get(editor)?.isInserting ? [] : getDirtyPaths(operation),
      },
      transforms: {
        apply: (operation) => {
          unparsedTexts.get(editor)?.trackOperation(operation)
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

/** Pixels that a character takes on average. */
const heightPerCharacter = 0.5

/** Reserves space for the unparsed text, so that the scroll bar shows the length of the whole note. */
function UnparsedSpacer() {
  const editor = useEditorRef()
  useEditorVersion()
  const text = unparsedTexts.get(editor)
  const next = text && editor.children[text.index]
  if (!text?.length || !next) return null
  return (
    <style>{`[data-block-id="${CSS.escape(String(next.id))}"]{margin-top:${Math.round(text.length * heightPerCharacter)}px}`}</style>
  )
}

/**
 * Empties a note if all its visible text is selected, and returns whether it was. Block by block, the framework would
 * look for a new selection after each, from the top of the note: ten seconds for a long one. It does handle a single
 * block, which it keeps as code or as a task.
 */
function deleteEverything(editor: SlateEditor): boolean {
  if (editor.api.isCollapsed()) return false
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  if (!start || !end || start.path[0] === end.path[0]) return false
  const all = visibleRange(editor)
  if (!all || !PointApi.equals(start, all.anchor) || !PointApi.equals(end, all.focus)) return false
  const at = start.path.slice(0, 1)
  editor.tf.withoutNormalizing(() => {
    editor.tf.deselect()
    for (const [index, node] of [...editor.children.entries()].reverse()) {
      // Hidden blocks were not visibly selected.
      if (node.type !== 'hidden_block') editor.tf.apply({ type: 'remove_node', path: [index], node })
    }
    editor.tf.insertNodes(editor.api.create.block(), { at })
    editor.tf.select(at)
  })
  return true
}
