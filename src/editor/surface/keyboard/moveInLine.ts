import { NodeApi, type SlateEditor } from 'platejs'
import { letterDirection, ownDirection } from '../../../texts/ownDirection.ts'

const steps: Record<string, boolean | undefined> = { ArrowLeft: false, ArrowRight: true }

/**
 * Moves the caret by an arrow key where the framework would move it the wrong way: it goes by the first letter of a whole
 * table or quote, also in a cell that is in another language. Returns whether it moved.
 */
export function moveInLine(editor: SlateEditor, { key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent) {
  const isRight = steps[key]
  if (isRight === undefined || ctrlKey || metaKey || altKey || shiftKey) return false
  const [line] = editor.api.block() ?? []
  const around = editor.children[editor.selection?.focus.path[0] ?? 0]
  if (!line || !around || !editor.api.isCollapsed()) return false
  const direction = ownDirection(NodeApi.string(line))
  const isAssumed = letterDirection(NodeApi.string(around)) === 'rtl'
  if (!direction || (direction === 'rtl') === isAssumed) return false
  editor.tf.move({ reverse: isRight === (direction === 'rtl'), unit: 'character' })
  return true
}
