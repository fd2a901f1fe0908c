import type { SlateEditor, TElement } from 'platejs'
import { nextVisible } from '../../document/toggles.ts'
import { selectBlocks, selectedBlocks, selectedIds } from '../../surface/blockSelection.ts'

/** Selects the block above or below the selected ones, or adds it to them. */
export function moveBlockSelection(editor: SlateEditor, step: 1 | -1, isExtending: boolean) {
  const [, path] = selectedBlocks(editor).at(step === 1 ? -1 : 0) ?? []
  const next = nextVisible(editor, path?.slice(0, 1) ?? [0], step)
  const [block] = (next && editor.api.node<TElement>(next)) ?? []
  if (!block) return
  selectBlocks(editor, [...(isExtending ? selectedIds(editor) : []), String(block.id)])
  editor.api.toDOMNode(block)?.scrollIntoView({ block: 'nearest' })
}
