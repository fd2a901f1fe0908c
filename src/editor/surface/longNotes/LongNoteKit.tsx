import { NodeIdPlugin, nanoid, type Operation, PointApi, RangeApi, type SlateEditor } from 'platejs'
import { createPlatePlugin, useEditorRef, useEditorVersion } from 'platejs/react'
import { hasNoDirtyPaths } from '../../document/withoutDirtyPaths.ts'
import { visibleRange } from '../caret/visibleRange.ts'
import { renderNow } from '../renderNow.tsx'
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
      tf: { apply, deleteFragment, insertText, insertBreak, insertFragment, undo },
    }) => ({
      api: {
        getDirtyPaths: (operation) => (hasNoDirtyPaths(editor) ? [] : getDirtyPaths(operation)),
      },
      transforms: {
        apply: (operation) => {
          unparsedTexts.get(editor)?.trackOperation(operation)
          apply(withNewId(editor, operation))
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
        undo: () => {
          const all = visibleRange(editor)
          const wasEmpty = all && RangeApi.isCollapsed(all)
          // A toggle that was joined with the line before it would come back closed. Always, Enter would search the whole note.
          editor.setOption(NodeIdPlugin, 'reuseId', true)
          undoWithoutCaret(editor, undo)
          editor.setOption(NodeIdPlugin, 'reuseId', false)
          // All of the restored text is selected as before, and the next letter would delete it again.
          if (wasEmpty && isEverythingSelected(editor)) editor.tf.collapse({ edge: 'end' })
        },
      },
    }),
  ),
]

/** Both halves of a divided block would be selected, or changed by the AI, where one of them is meant. */
const withNewId = (editor: SlateEditor, operation: Operation): Operation =>
  operation.type === 'split_node' && operation.properties.id !== undefined && editor.api.isSaving() !== false
    ? { ...operation, properties: { ...operation.properties, id: nanoid(10) } }
    : operation

/** Operations of a step that inserted a long text. */
const longStep = 50

/**
 * With the caret in the text that a step of undo removes, the framework would look for another place for it after each block,
 * from the top of the note: seconds for a long one.
 */
function undoWithoutCaret(editor: SlateEditor, undo: () => void) {
  const { selection } = editor
  const isLong = (editor.history.undos.at(-1)?.operations.length ?? 0) > longStep
  if (isLong) editor.tf.deselect()
  undo()
  const undone = editor.history.redos.at(-1)
  if (isLong && undone) undone.selectionAfter = selection
}

/** Pixels that a character takes on average. */
const heightPerCharacter = 0.5

/** Reserves space for the unparsed text, so that the scroll bar shows the length of the whole note. */
function UnparsedSpacer() {
  const editor = useEditorRef()
  useEditorVersion()
  const text = unparsedTexts.get(editor)
  const next = text && editor.children[text.index]
  if (!text?.length || !next) return null
  const block = `[data-block-id="${CSS.escape(String(next.id))}"]`
  const height = Math.round(text.length * heightPerCharacter)
  return (
    <style>
      {`${block} { margin-top: ${height}px }
      /* Skipped while it is out of view, the space would come and go as people scroll. */
      [data-slate-chunk]:has(${block}) { content-visibility: visible }`}
    </style>
  )
}

function isEverythingSelected(editor: SlateEditor): boolean {
  const all = editor.selection && visibleRange(editor)
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  return !!all && !!start && !!end && PointApi.equals(start, all.anchor) && PointApi.equals(end, all.focus)
}

/**
 * Empties a note if all its visible text is selected, and returns whether it was. Block by block, the framework would
 * look for a new selection after each, from the top of the note: ten seconds for a long one. It does handle a single
 * block, which it keeps as code or as a task.
 */
function deleteEverything(editor: SlateEditor): boolean {
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  if (!start || !end || start.path[0] === end.path[0] || !isEverythingSelected(editor)) return false
  const [at = 0] = start.path
  editor.tf.withoutNormalizing(() => {
    // Before the caret is gone, or undo would not know where it was.
    editor.tf.insertNodes(editor.api.create.block(), { at: [at] })
    editor.tf.deselect()
    for (const [index, node] of [...editor.children.entries()].reverse()) {
      // Hidden blocks were not visibly selected.
      if (index !== at && node.type !== 'hidden_block') {
        editor.tf.apply({ type: 'remove_node', path: [index], node })
      }
    }
    editor.tf.select([at])
  })
  return true
}
