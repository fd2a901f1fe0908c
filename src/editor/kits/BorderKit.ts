import { type NodeEntry, type Path, PathApi, type SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'

const boxes = ['td', 'th', 'column', 'callout']

/** Keeps Backspace, Delete and the deletion of a selection from pulling text into or out of a cell, column or callout. */
export const BorderKit = [
  createPlatePlugin({ key: 'border' }).overrideEditor(
    ({ editor, api: { shouldMergeNodes }, tf: { deleteBackward, deleteForward } }) => {
      let isStopped = false
      /** Without a merge, the framework would still move the caret to the other side of the border. */
      const remove = (removeText: () => void) => {
        const { selection } = editor
        isStopped = false
        removeText()
        if (isStopped && selection) editor.tf.select(selection)
      }
      return {
        api: {
          shouldMergeNodes: (before, after, options) => {
            if (PathApi.equals(boxOf(editor, before), boxOf(editor, after))) {
              return shouldMergeNodes(before, after, options)
            }
            const isCaretBefore = PathApi.isAncestor(before[1], editor.selection?.focus.path ?? [])
            isStopped = !(isCaretBefore
              ? removeEmptyLine(editor, before, after)
              : removeEmptyLine(editor, after, before))
            return false
          },
        },
        transforms: {
          deleteBackward: (unit) => {
            if (!openCallout(editor)) remove(() => deleteBackward(unit))
          },
          deleteForward: (unit) => remove(() => deleteForward(unit)),
        },
      }
    },
  ),
]

/** The path of the box that contains a block, or is that block. */
const boxOf = (editor: SlateEditor, [node, path]: NodeEntry): Path =>
  boxes.includes(String(node.type))
    ? path
    : (editor.api.above({ at: path, match: { type: boxes } })?.[1] ?? [])

/** Removes the caret's line if it is empty and outside of the box next to it. Returns whether it did. */
function removeEmptyLine(editor: SlateEditor, line: NodeEntry, neighbour: NodeEntry): boolean {
  const isOutside = PathApi.isAncestor(boxOf(editor, line), boxOf(editor, neighbour))
  if (!isOutside || !editor.api.isCollapsed() || !editor.api.isEmpty(line[1])) return false
  editor.tf.removeNodes({ at: line[1] })
  return true
}

/** Backspace at the start of a callout turns it into paragraphs. Returns whether the caret was there. */
function openCallout(editor: SlateEditor): boolean {
  const [line, at] = editor.api.block() ?? []
  const [callout, path] = (at && editor.api.parent(at)) ?? []
  if (!path || callout?.type !== 'callout' || line?.type !== 'p' || line.listStyleType) return false
  if (!editor.api.isCollapsed() || !editor.api.isStart(editor.selection?.anchor, path)) return false
  editor.tf.unwrapNodes({ at: path })
  return true
}
