import { PathApi, type SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { heldCount } from '../blocks/blockSelection.ts'
import { ToggleElement } from '../toggles/ToggleElement.tsx'
import { ToggleStates } from '../toggles/ToggleStates.tsx'
import { isFolded, isOpen, nextVisible, OpenTogglesPlugin, unfold } from '../toggles/toggles.ts'
import { IndentKit } from './textBlockKits.ts'

/** The line of a toggle. The more indented blocks after it are its content. */
export const ToggleKit = [
  ...IndentKit,
  OpenTogglesPlugin,
  createPlatePlugin({
    key: 'toggle',
    node: { isElement: true, component: ToggleElement },
    rules: { break: { splitReset: true }, delete: { start: 'reset' } },
    render: { afterEditable: ToggleStates },
    handlers: { onChange: ({ editor }) => unfold(editor, editor.selection?.focus.path) },
  }).overrideEditor(({ editor, tf: { insertBreak, deleteBackward, deleteForward } }) => ({
    transforms: {
      insertBreak: () => {
        const [index = 0, ...inside] = editor.selection?.focus.path ?? []
        const toggle = editor.children[index]
        if (toggle?.type !== 'toggle' || inside.length !== 1) return insertBreak()
        editor.tf.withoutNormalizing(() => {
          const open = isOpen(editor, toggle)
          const count = heldCount(editor.children, index)
          insertBreak()
          const indent = typeof toggle.indent === 'number' ? toggle.indent : 0
          if (open) editor.tf.setNodes({ type: 'p', indent: indent + 1 }, { at: [index + 1] })
          // A new line after a closed toggle would part it from its content.
          else if (count > 0) editor.tf.moveNodes({ at: [index + 1], to: [index + 1 + count] })
        })
      },
      deleteBackward: (unit) => {
        if (!bringNeighbour(editor, -1)) return
        deleteBackward(unit)
      },
      deleteForward: (unit) => {
        if (!bringNeighbour(editor, 1)) return
        deleteForward(unit)
      },
    },
  })),
]

/**
 * Moves the caret's block next to the visible one that Backspace or Delete would join it with. Returns false if folded
 * blocks are all that is there.
 */
function bringNeighbour(editor: SlateEditor, step: 1 | -1): boolean {
  const { selection } = editor
  const [index = 0] = selection?.focus.path ?? []
  if (!selection || !editor.api.isCollapsed() || !isFolded(editor, [index + step])) return true
  const isAtEdge =
    step === 1 ? editor.api.isEnd(selection.focus, [index]) : editor.api.isStart(selection.focus, [index])
  if (!isAtEdge) return true
  const next = nextVisible(editor, index, step)
  if (next === undefined) return false
  const beside = PathApi.next([index])
  if (step === 1) editor.tf.moveNodes({ at: [next], to: beside })
  else editor.tf.moveNodes({ at: [index], to: [next + 1] })
  return true
}
