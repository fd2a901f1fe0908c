import type { PhrasingContent, Text } from 'mdast'
import { hashtagPath } from '../../../contracts/hashtags/hashtags.ts'
import { html } from '../elements/MarkdownRule.ts'

declare module 'mdast' {
  interface TextData {
    isTag?: boolean
  }
}

/** A character that nobody sees. */
export const gap = '\u200B'

export const isTextNode = (node?: PhrasingContent): node is Text => node?.type === 'text'

const inlineTag = /^<\/?(?:u|mark|kbd|su[bp]|span|date|b|i|em|strong|small|a|code|s|del|ins)\b/i

/** Whether HTML at the start of a line would be read as a block of its own. */
export const beginsBlock = (node: PhrasingContent) => node.type === 'html' && !inlineTag.test(node.value)

const endsBlank = /[\s\u200B-\u200D\u2060\uFEFF]$/
const tag = new RegExp(`#${hashtagPath}`)

/** A tag begins behind a blank and ends where no more of its path follows. Elsewhere an invisible one helps. */
function separatorOf(before: Text, after: Text): string {
  if (after.data?.isTag && !endsBlank.test(before.value)) return gap
  const last = before.data?.isTag ? before.value.slice(before.value.lastIndexOf('#')) : ''
  return last && (tag.exec(last + after.value)?.[0].length ?? 0) > last.length ? gap : ''
}

/**
 * Joins texts that only a mark without a form of its own kept apart, and keeps apart what would be read as one, or as
 * something else.
 */
export function joinNeighbours(nodes: PhrasingContent[]): PhrasingContent[] {
  const joined: PhrasingContent[] = []
  for (const node of nodes) {
    const last = joined.at(-1)
    if (isTextNode(node) && !node.value) continue
    if (last?.type === 'break' && beginsBlock(node)) {
      joined[joined.length - 1] = html('<br />')
    }
    const before = joined.at(-2)
    if (last?.type === 'footnoteReference' && isTextNode(node) && node.value.startsWith(':')) {
      // At the start of a line the two would begin the footnote itself.
      if (!before || before.type === 'break') joined.splice(-1, 0, { type: 'text', value: gap })
    }
    if (isTextNode(last) && isTextNode(node)) {
      joined[joined.length - 1] = { ...node, value: last.value + separatorOf(last, node) + node.value }
    } else if (last?.type === 'inlineMath' && node.type === 'inlineMath') {
      joined.push({ type: 'text', value: gap }, node)
    } else if (last?.type === 'inlineCode' && node.type === 'inlineCode') {
      joined[joined.length - 1] = { type: 'inlineCode', value: last.value + node.value }
    } else joined.push(node)
  }
  return joined
}
