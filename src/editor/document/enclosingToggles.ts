import type { Path, SlateEditor, TElement } from 'platejs'
import { siblingsOf } from './siblings.ts'

/** The indentation that counts for toggles. */
export const indentOf = ({ indent, listStyleType }: TElement): number =>
  (typeof indent === 'number' ? indent : 0) - (listStyleType ? 1 : 0)

/** The toggles around each block, which are those before it with less indentation. Blocks without any are left out. */
export function enclosingToggles<Block extends TElement>(blocks: Block[]): Map<Block, Block[]> {
  const enclosing = new Map<Block, Block[]>()
  let toggles: Block[] = []
  for (const block of blocks) {
    const indent = indentOf(block)
    if (toggles.length > 0) toggles = toggles.filter((toggle) => indentOf(toggle) < indent)
    if (toggles.length > 0) enclosing.set(block, toggles)
    if (block.type === 'toggle') toggles = [...toggles, block]
  }
  return enclosing
}

/** The indentation of text in the place of a block: an item's is that of the toggle around its list. */
export function textLevel(blocks: TElement[], block: TElement): number {
  const level = indentOf(block)
  if (!block.listStyleType || level <= 0) return level
  const toggle = enclosingToggles(blocks).get(block)?.at(-1)
  return toggle ? indentOf(toggle) + 1 : 0
}

/** The indentation of what takes the place of a block, which a toggle may hold. */
export function indentAt(editor: SlateEditor, path: Path): { indent?: number } {
  const [block] = editor.api.node<TElement>(path) ?? []
  const indent = block ? textLevel(siblingsOf(editor, path), block) : 0
  return indent > 0 ? { indent } : {}
}
