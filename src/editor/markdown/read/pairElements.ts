import type { Nodes } from 'mdast'
import { isVoid, readTag, type Tag } from '../tags.ts'

/** An element of HTML with what stands between its tags. Markdown itself knows no more than the single tags. */
export interface ElementNode<Node> {
  type: 'element'
  tag: Tag
  children: Paired<Node>[]
}

export type Paired<Node> = Node | ElementNode<Node>

const tagOf = (node?: Nodes) => (node?.type === 'html' ? readTag(node.value) : undefined)

/**
 * Whether something stands between the tags of an element that has no room for it, as in a `<video>` with a text for
 * old browsers. Only as HTML does it stay whole.
 */
function isFilled(tag: Tag, start: Nodes, next: Nodes | undefined, markdown: string): boolean {
  if (tag.part !== 'start' || !isVoid(tag)) return false
  const following = tagOf(next)
  if (following?.part === 'end' && following.name === tag.name) return false
  const sameName = new RegExp(`<(/?)${tag.name}(?=[\\s/>])`, 'g')
  sameName.lastIndex = start.position?.end.offset ?? markdown.length
  return sameName.exec(markdown)?.[1] === '/'
}

/**
 * Joins the start and end tags of known elements that stand side by side in the tree. A tag without its partner stays
 * as it is, so that a single misplaced one costs no other text its form.
 */
export function pairElements<Node extends Nodes>(
  nodes: Node[],
  isKnown: (tag: Tag) => boolean,
  markdown: string,
) {
  const paired: Paired<Node>[] = []
  const open: { tag: Tag; at: number }[] = []
  for (const [index, node] of nodes.entries()) {
    const tag = tagOf(node)
    const last = paired.at(-1)
    if (!tag || !isKnown(tag) || isFilled(tag, node, nodes[index + 1], markdown)) {
      paired.push(node)
    } else if (tag.part === 'end') {
      const start = open.findLastIndex(({ tag: { name } }) => name === tag.name)
      const partner = open[start]
      if (partner) {
        open.length = start
        const [, ...children] = paired.splice(partner.at)
        paired.push({ type: 'element', tag: partner.tag, children })
      } else if (last?.type !== 'element' || last.tag.name !== tag.name || !isVoid(tag)) paired.push(node)
    } else if (tag.part === 'whole' || isVoid(tag)) {
      paired.push({ type: 'element', tag, children: [] })
    } else {
      open.push({ tag, at: paired.length })
      paired.push(node)
    }
  }
  return paired
}
