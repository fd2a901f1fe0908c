import { ElementApi, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { siblingsOf } from '../document/siblings.ts'
import { isFolded, isOpen, nextVisible, OpenTogglesPlugin, unfold } from '../document/toggles.ts'
import { ToggleElement } from '../kinds/toggles/ToggleElement.tsx'
import { ToggleStates } from '../kinds/toggles/ToggleStates.tsx'
import { heldCount } from '../surface/blockSelection.ts'
import { heldFragment, liftFromBox, normalizeIndent } from '../writing/blocks/heldBlocks.ts'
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
  }).overrideEditor(
    ({ editor, tf: { insertBreak, insertFragment, deleteBackward, deleteForward, ...tf } }) => ({
      transforms: {
        normalizeNode: (entry, options) => {
          const [node, path] = entry
          if (!ElementApi.isElement(node) || !normalizeIndent(editor, [node, path])) {
            tf.normalizeNode(entry, options)
          }
        },
        liftNodes: (options) => liftFromBox(editor, options, tf.liftNodes),
        insertFragment: (fragment, options) =>
          insertFragment(options?.at ? fragment : heldFragment(editor, fragment), options),
        insertBreak: () => {
          // The blocks below move up when selected ones go, and another than the new line would be changed.
          if (editor.api.isExpanded() && editor.api.some({ match: { type: 'toggle' } }))
            editor.tf.deleteFragment()
          const [toggle, path] = editor.api.block<TElement>({ at: editor.selection?.focus }) ?? []
          if (toggle?.type !== 'toggle' || !path) return insertBreak()
          editor.tf.withoutNormalizing(() => {
            const open = isOpen(editor, toggle)
            const count = heldCount(siblingsOf(editor, path), path.at(-1) ?? 0)
            const added = PathApi.next(path)
            insertBreak()
            const indent = typeof toggle.indent === 'number' ? toggle.indent : 0
            if (open) editor.tf.setNodes({ type: 'p', indent: indent + 1 }, { at: added })
            // A new line after a closed toggle would part it from its content.
            else if (count > 0) {
              editor.tf.moveNodes({ at: added, to: [...PathApi.parent(path), (added.at(-1) ?? 0) + count] })
            }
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
    }),
  ),
]

/**
 * Moves the caret's block next to the visible one that Backspace or Delete would join it with. Returns false if folded
 * blocks are all that is there.
 */
function bringNeighbour(editor: SlateEditor, step: 1 | -1): boolean {
  const { selection } = editor
  if (!selection || !editor.api.isCollapsed()) return true
  const isAtEdge = (at: Path) =>
    step === 1 ? editor.api.isEnd(selection.focus, at) : editor.api.isStart(selection.focus, at)
  for (const at of PathApi.ancestors(selection.focus.path, { reverse: true })) {
    if (at.length === 0 || !isAtEdge(at)) return true
    const beside = step === 1 ? PathApi.next(at) : PathApi.previous(at)
    if (!beside || !editor.api.node(beside)) continue
    if (!isFolded(editor, beside)) return true
    const next = nextVisible(editor, at, step)
    if (!next) return false
    const [toggle, line] = step === 1 ? [at, next] : [next, at]
    // What belongs to the line comes to stand behind the hidden content, and would vanish into the toggle.
    if (heldCount(siblingsOf(editor, line), line.at(-1) ?? 0) > 0) unfold(editor, PathApi.next(toggle))
    if (step === 1) editor.tf.moveNodes({ at: next, to: beside })
    else editor.tf.moveNodes({ at, to: PathApi.next(next) })
    return true
  }
  return true
}
