import { type Descendant, ElementApi, NodeApi, type Path, type SlateEditor, type TElement } from 'platejs'
import { unchangedEnds } from '../../../platform/unchangedEnds.ts'
import { isSame } from './resolveSuggestions.ts'

/** Replaces some children of a node by others, with as few operations as it takes: each replaced block is drawn anew. */
export function replaceChildren(editor: SlateEditor, parent: Path, next: Descendant[]) {
  const current = parent.length > 0 ? NodeApi.get(editor, parent) : editor
  if (!current || !('children' in current) || !Array.isArray(current.children)) return
  const old: Descendant[] = current.children
  const { start, end } = unchangedEnds(old, next, isSameNode)
  const removed = old.slice(start, old.length - end)
  const added = next.slice(start, next.length - end)
  const kept = keptElements(removed, added)
  for (const [at, node] of [...removed.entries()].reverse()) {
    if (!kept.has(node)) editor.tf.apply({ type: 'remove_node', path: [...parent, start + at], node })
  }
  for (const [at, node] of added.entries()) {
    const path = [...parent, start + at]
    if (kept.has(node)) changeElement(editor, path, node)
    else editor.tf.apply({ type: 'insert_node', path, node })
  }
}

const isSameNode = (one?: Descendant, other?: Descendant) => one === other || isSame(one, other)

/** The elements of both lists that have the same ids in the same order. */
function keptElements(removed: Descendant[], added: Descendant[]): Set<Descendant> {
  const known = (nodes: Descendant[], others: Descendant[]) => {
    const ids = new Set(others.map(({ id }) => id))
    return nodes.filter((node) => ElementApi.isElement(node) && node.id !== undefined && ids.has(node.id))
  }
  const [before, after] = [known(removed, added), known(added, removed)]
  const isInOrder = before.length === after.length && before.every(({ id }, index) => id === after[index]?.id)
  return new Set(isInOrder ? [...before, ...after] : [])
}

function changeElement(editor: SlateEditor, path: Path, next: Descendant) {
  const old = NodeApi.get<TElement>(editor, path)
  if (!old || old === next || !ElementApi.isElement(next)) return
  const changed = (one: TElement, other: TElement) =>
    Object.fromEntries(
      Object.entries(one).filter(([key, value]) => key !== 'children' && !isSame(value, other[key])),
    )
  const [properties, newProperties] = [changed(old, next), changed(next, old)]
  if (Object.keys({ ...properties, ...newProperties }).length > 0) {
    editor.tf.apply({ type: 'set_node', path, properties, newProperties })
  }
  replaceChildren(editor, path, next.children)
}
