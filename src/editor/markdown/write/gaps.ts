import type { EditorInline } from '../../document.ts'
import { isText } from '../nodeKinds.ts'
import { gap } from './joinNeighbours.ts'
import { marksOf } from './sharedMarks.ts'
import type { MarkedNode } from './wrapInMarks.ts'

const isMarked = (node?: EditorInline) => !!node && !isText(node) && Object.keys(marksOf(node)).length > 0

/**
 * Whether an empty text keeps two elements apart, or one from the edge of its paragraph. Beside a mark it would keep
 * the sign from being one.
 */
export function isGap(nodes: EditorInline[], index: number, hasEdges: boolean): boolean {
  const [previous, next] = [nodes[index - 1], nodes[index + 1]]
  if ((previous && isText(previous)) || (next && isText(next))) return false
  return (hasEdges || (!!previous && !!next)) && !isMarked(previous) && !isMarked(next)
}

const isAddress = ({ node }: MarkedNode) => node.type === 'link' && !!node.data?.bare
const isTag = ({ node }: MarkedNode) => node.type === 'text' && !!node.data?.isTag
const isInvisible = (marked?: MarkedNode) => marked?.node.type === 'text' && marked.node.value === gap

/** Leaves out what nobody needs: a tag is found at the start of a text, and an address would take in what follows. */
export function withoutNeedlessGaps(nodes: MarkedNode[]): MarkedNode[] {
  const [first, second] = nodes
  const from = isInvisible(first) && second && (isTag(second) || isAddress(second)) ? 1 : 0
  const last = nodes.at(-2)
  const to = isInvisible(nodes.at(-1)) && last && isAddress(last) ? -1 : nodes.length
  return nodes.slice(from, to)
}
