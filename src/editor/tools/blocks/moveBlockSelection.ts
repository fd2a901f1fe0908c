import type { SlateEditor, TElement } from 'platejs'
import { nextVisible } from '../../document/toggles.ts'
import { selectBlocks, selectedBlocks, selectedIds } from '../../surface/blockSelection.ts'

/** Selects the block above or below the selected ones, or adds it to them. On the way back, it gives back the last one. */
export function moveBlockSelection(editor: SlateEditor, step: 1 | -1, isExtending: boolean) {
  const blocks = selectedBlocks(editor)
  const ids = [...selectedIds(editor)]
  const [, path] =
    (isExtending ? blocks.find(([{ id }]) => String(id) === ids.at(-1)) : blocks.at(step === 1 ? -1 : 0)) ??
    []
  const next = nextVisible(editor, path?.slice(0, 1) ?? [0], step)
  const [block] = (next && editor.api.node<TElement>(next)) ?? []
  if (!block) return
  const id = String(block.id)
  const extended = ids.includes(id) ? ids.slice(0, -1) : [...ids, id]
  selectBlocks(editor, isExtending ? extended : [id])
  editor.api.toDOMNode(block)?.scrollIntoView({ block: 'nearest' })
}
