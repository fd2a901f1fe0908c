import { NodeApi, PathApi, type SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { HiddenElement } from '../kinds/hidden/HiddenElement.tsx'

const hidden = { isElement: true, isVoid: true, isSelectable: false, component: HiddenElement }

/** Nodes that notes contain but the editor cannot create. Without a plugin, a change next to them would delete them. */
export const StoredKit = [
  createPlatePlugin({ key: 'hidden_block', node: hidden }).overrideEditor(
    ({ editor, tf: { deleteBackward, deleteForward } }) => ({
      transforms: {
        deleteBackward: (unit) => {
          skipHidden(editor, true)
          deleteBackward(unit)
        },
        deleteForward: (unit) => {
          skipHidden(editor, false)
          deleteForward(unit)
        },
      },
    }),
  ),
  createPlatePlugin({ key: 'hidden_inline', node: { ...hidden, isInline: true } }),
]

/**
 * Moves the caret past hidden nodes, or hidden blocks past the caret's block, before Backspace or Delete. The key would
 * otherwise delete something invisible.
 */
function skipHidden(editor: SlateEditor, reverse: boolean) {
  const { selection } = editor
  if (!selection || !editor.api.isCollapsed()) return
  const { path } = selection.anchor
  const next = (at: number[]) => (reverse ? PathApi.previous(at) : PathApi.next(at))
  const isAtEdge = (at: number[]) =>
    reverse ? editor.api.isStart(selection.anchor, at) : editor.api.isEnd(selection.anchor, at)

  const node = next(path)
  if (isAtEdge(path) && isHidden(editor, node)) {
    const text = node && next(node)
    if (text) editor.tf.select(text, { edge: reverse ? 'end' : 'start' })
    return
  }
  const block = editor.api.block()?.[1]
  if (!block || !isAtEdge(block)) return
  for (let at = block, hidden = next(at); hidden && isHidden(editor, hidden); hidden = next(at)) {
    editor.tf.moveNodes({ at: hidden, to: at })
    at = hidden
  }
}

const isHidden = (editor: SlateEditor, path: number[] | undefined) =>
  path !== undefined && String(NodeApi.get(editor, path)?.type).startsWith('hidden_')
