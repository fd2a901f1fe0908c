import type { TagTreeNode } from '../../../../stores/tags/tagTree.ts'

/** Tells a tag from the others, also after the list has changed around it. */
export const tagKey = ({ id, tagId }: TagTreeNode) => tagId ?? `synthetic-${id}`

const filled = (nodes: readonly TagTreeNode[], text: string): TagTreeNode[] =>
  nodes.flatMap((node) => {
    if (node.name.toLowerCase().includes(text)) return [node]
    const children = filled(node.children, text)
    return children.length > 0 ? [{ ...node, children }] : []
  })

/** The tags whose name holds the text, with all that is in them, and the way to them. */
export function filterTagTree(nodes: readonly TagTreeNode[], text: string): readonly TagTreeNode[] {
  const wanted = text.trim().toLowerCase()
  return wanted ? filled(nodes, wanted) : nodes
}

/** The keys of all tags that hold others. */
export const expandableTagIds = (nodes: readonly TagTreeNode[]): string[] =>
  nodes.flatMap((node) =>
    node.children.length > 0 ? [tagKey(node), ...expandableTagIds(node.children)] : [],
  )

/** The keys of the tags that a path lies in. */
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

/** The tags on screen, from top to bottom. */
export const tagRows = (nodes: readonly TagTreeNode[], open: ReadonlySet<string>, level = 1): TagRow[] =>
  nodes.flatMap((node) => {
    const key = tagKey(node)
    const isOpen = node.children.length > 0 && open.has(key)
    const below = isOpen ? tagRows(node.children, open, level + 1) : []
    return [{ key, node, level, isOpen, siblings: nodes }, ...below]
  })

/** The tags beside one, itself included, in their order. Tags that stand for a mere part of a path have no place. */
export function branchIds(nodes: readonly TagTreeNode[], id: string): string[] {
  const ids = nodes.flatMap(({ tagId }) => tagId ?? [])
  return ids.includes(id) ? ids : nodes.flatMap(({ children }) => branchIds(children, id))
}

/** The tree with the tags of one branch as they were just put in order. */
export function inNewOrder(nodes: readonly TagTreeNode[], ids: readonly string[]): TagTreeNode[] {
  const rank = ({ tagId }: TagTreeNode) => (tagId ? ids.indexOf(tagId) : ids.length)
  const isHere = nodes.some(({ tagId }) => tagId === ids[0])
  if (isHere) return nodes.toSorted((a, b) => rank(a) - rank(b))
  return nodes.map((node) => ({ ...node, children: inNewOrder(node.children, ids) }))
}
