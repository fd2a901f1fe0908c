import type { PlateEditor } from 'platejs/react'
import { selectedBlocks } from '../../surface/blockSelection.ts'

/** The block below which the menu opens: the last of the selected ones, or that with the caret. */
export function findAnchor(editor: PlateEditor): HTMLElement | undefined {
  const [selected] = selectedBlocks(editor).at(-1) ?? []
  const [, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  const block = selected ?? editor.children[end?.path[0] ?? editor.children.length - 1]
  return block && editor.api.toDOMNode(block)
}
