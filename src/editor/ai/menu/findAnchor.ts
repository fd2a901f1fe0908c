import type { SlateEditor, TElement } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { selectBlocks, selectedBlocks } from '../../surface/blockSelection.ts'

/** The block below which the menu opens: the last of the selected ones, or that with the caret. */
export function findAnchor(editor: PlateEditor): HTMLElement | undefined {
  const [selected] = selectedBlocks(editor).at(-1) ?? []
  const [, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  const block = selected ?? editor.children[end?.path[0] ?? editor.children.length - 1]
  return block && editor.api.toDOMNode(block)
}

/** With the caret inside of a text, commands are about all of its block. Returns whether that was selected. */
export function selectWrittenBlock(editor: SlateEditor): boolean {
  const { selection } = editor
  if (!selection || !editor.api.isCollapsed() || selectedBlocks(editor).length > 0) return false
  const [index = 0] = selection.anchor.path
  const block: TElement | undefined = editor.children[index]
  if (!block || editor.api.isEmpty([index]) || editor.api.isEnd(selection.anchor, [index])) return false
  selectBlocks(editor, [String(block.id)])
  return true
}
