import { ElementApi, type NodeEntry, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { enclosingToggles } from '../document/enclosingToggles.ts'
import { siblingsOf } from '../document/siblings.ts'

/** The blocks that are selected as a whole, by their ids. */
export const BlockSelectionPlugin = createPlatePlugin({
  key: 'blockSelection',
  options: { selectedIds: new Set<string>() },
})

export const selectedIds = (editor: SlateEditor): ReadonlySet<string> =>
  editor.getOption(BlockSelectionPlugin, 'selectedIds')

export function selectBlocks(editor: SlateEditor, ids: Iterable<string>) {
  const next = new Set(ids)
  if (next.size === 0 && selectedIds(editor).size === 0) return
  editor.setOption(BlockSelectionPlugin, 'selectedIds', next)
}

/** The selected blocks in the order of the note. Those in columns can be selected too. */
export function selectedBlocks(editor: SlateEditor): NodeEntry<TElement>[] {
  const ids = selectedIds(editor)
  return ids.size === 0 ? [] : blocksWithIds(editor.children, ids)
}

function blocksWithIds(
  blocks: TElement['children'],
  ids: ReadonlySet<string>,
  parent: Path = [],
): NodeEntry<TElement>[] {
  return blocks.flatMap((block, index) => {
    if (!ElementApi.isElement(block)) return []
    const path = [...parent, index]
    if (ids.has(String(block.id))) return [[block, path] satisfies NodeEntry<TElement>]
    return /^column/.test(block.type) ? blocksWithIds(block.children, ids, path) : []
  })
}

/** Adds what belongs to some blocks: all further in below a list item, and the content of a toggle. */
export function withHeldBlocks(editor: SlateEditor, paths: Path[]): Path[] {
  const all = paths.flatMap((path) => {
    const index = path.at(-1) ?? 0
    const count = heldCount(siblingsOf(editor, path), index)
    return Array.from({ length: count + 1 }, (_, more) => [...path.slice(0, -1), index + more])
  })
  const known = new Set<string>()
  return all.sort(PathApi.compare).filter((path) => {
    const key = path.join()
    return !known.has(key) && known.add(key)
  })
}

/** How many of the blocks after one belong to it. */
export function heldCount(siblings: TElement[], index: number): number {
  const block = siblings[index]
  if (!block) return 0
  const following = siblings.slice(index + 1)
  const end = (isHeld: (next: TElement) => boolean) => {
    const count = following.findIndex((next) => !isHeld(next))
    return count < 0 ? following.length : count
  }
  if (block.type === 'toggle') {
    const enclosing = enclosingToggles(siblings.slice(index))
    return end((next) => enclosing.get(next)?.includes(block) === true)
  }
  if (!block.listStyleType) return 0
  return end((next) => Number(next.indent ?? 0) > Number(block.indent ?? 1))
}
