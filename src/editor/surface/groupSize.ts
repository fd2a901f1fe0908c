import { NodeApi, type TNode } from 'platejs'

/** How many of a node's children form a group. The browser lays out and paints only the groups in sight. */
export function groupSize(node: TNode): number | null {
  if (NodeApi.isEditor(node)) return 8
  return node.type === 'code_block' ? 50 : null
}
