import { searchable } from '../../../contracts/searchable.ts'
import type { TagTreeNode } from '../../../stores/tags/tagTree.ts'

/** A key that stays the same when the list changes. */
const tagKey = ({ id, tagId }: TagTreeNode) => tagId ?? `synthetic-${id}`

const matching = (nodes: readonly TagTreeNode[], text: string): TagTreeNode[] =>
  nodes.flatMap((node) => {
    if (searchable(node.name).includes(text)) return [node]
    const children = matching(node.children, text)
    return children.length > 0 ? [{ ...node, children }] : []
  })

/** The tags whose name contains the text, with all their descendants and ancestors. */
export function filterTagTree(nodes: readonly TagTreeNode[], text: string): readonly TagTreeNode[] {
  const wanted = searchable(text.trim())
  return wanted ? matching(nodes, wanted) : nodes
}

/** The keys of all tags with children. */
export const expandableTagIds = (nodes: readonly TagTreeNode[]): string[] =>
  nodes.flatMap((node) =>
    node.children.length > 0 ? [tagKey(node), ...expandableTagIds(node.children)] : [],
  )

/** The keys of all ancestors of a path. */
export const tagIdsAbove = (nodes: readonly TagTreeNode[], path: string): string[] =>
  nodes.flatMap((node) =>
    path.startsWith(`${node.metadata.path}/`) ? [tagKey(node), ...tagIdsAbove(node.children, path)] : [],
  )

export interface TagRow {
  key: string
  node: TagTreeNode
  /** 1 at the top. */
  level: number
  isOpen: boolean
  siblings: readonly TagTreeNode[]
}

/** The visible rows, from top to bottom. */
export const tagRows = (nodes: readonly TagTreeNode[], open: ReadonlySet<string>, level = 1): TagRow[] =>
  nodes.flatMap((node) => {
    const key = tagKey(node)
    const isOpen = node.children.length > 0 && open.has(key)
    const below = isOpen ? tagRows(node.children, open, level + 1) : []
    return [{ key, node, level, isOpen, siblings: nodes }, ...below]
  })

/** The ids of a tag and its siblings, in order. Tags without an id exist only as a part of their children's paths. */
export function branchIds(nodes: readonly TagTreeNode[], id: string): string[] {
  const ids = nodes.flatMap(({ tagId }) => tagId ?? [])
  return ids.includes(id) ? ids : nodes.flatMap(({ children }) => branchIds(children, id))
}

/** The tree with the siblings in `ids` sorted like `ids`. */
export function inNewOrder(nodes: readonly TagTreeNode[], ids: readonly string[]): TagTreeNode[] {
  const isHere = nodes.some(({ tagId }) => tagId === ids[0])
  if (isHere) {
    const places = new Map(ids.map((id, place) => [id, place]))
    const placeOf = ({ tagId }: TagTreeNode) => places.get(tagId ?? '') ?? ids.length
    return nodes.toSorted((a, b) => placeOf(a) - placeOf(b))
  }
  return nodes.map((node) => ({ ...node, children: inNewOrder(node.children, ids) }))
}
