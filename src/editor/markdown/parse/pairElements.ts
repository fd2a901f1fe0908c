import type { Nodes } from 'mdast'
import { type HtmlTag, isVoid, parseHtmlTag } from '../htmlTag.ts'

/** An HTML element with its content. The Markdown parser itself returns only single tags. */
export interface ElementNode<Node> {
  type: 'element'
  tag: HtmlTag
  children: Paired<Node>[]
}

export type Paired<Node> = Node | ElementNode<Node>

/**
 * Combines the start and end tags of known elements among siblings. A tag without a counterpart stays as it is, so that
 * it affects no other text.
 */
export function pairElements<Node extends Nodes>(
  nodes: Node[],
  isKnown: (tag: HtmlTag) => boolean,
  markdown: string,
) {
  const paired: Paired<Node>[] = []
  const open: { tag: HtmlTag; at: number }[] = []
  for (const [index, node] of nodes.entries()) {
    const tag = tagOf(node)
    const last = paired.at(-1)
    if (!tag || !isKnown(tag) || isVoidWithContent(tag, node, nodes[index + 1], markdown)) {
      paired.push(node)
    } else if (tag.kind === 'end') {
      const start = open.findLastIndex(({ tag: { name } }) => name === tag.name)
      const partner = open[start]
      if (partner) {
        open.length = start
        const [, ...children] = paired.splice(partner.at)
        paired.push({ type: 'element', tag: partner.tag, children })
      } else if (last?.type !== 'element' || last.tag.name !== tag.name || !isVoid(tag)) paired.push(node)
    } else if (tag.kind === 'selfClosing' || isVoid(tag)) {
      paired.push({ type: 'element', tag, children: [] })
    } else {
      open.push({ tag, at: paired.length })
      paired.push(node)
    }
  }
  return paired
}

const tagOf = (node?: Nodes) => (node?.type === 'html' ? parseHtmlTag(node.value) : undefined)

/** Whether a void element has content, such as a `<video>` with a fallback text. To keep that, it must stay HTML. */
function isVoidWithContent(tag: HtmlTag, start: Nodes, next: Nodes | undefined, markdown: string): boolean {
  if (tag.kind !== 'start' || !isVoid(tag)) return false
  const following = tagOf(next)
  if (following?.kind === 'end' && following.name === tag.name) return false
  const sameName = new RegExp(`<(/?)${tag.name}(?=[\\s/>])`, 'g')
  sameName.lastIndex = start.position?.end.offset ?? markdown.length
  return sameName.exec(markdown)?.[1] === '/'
}
