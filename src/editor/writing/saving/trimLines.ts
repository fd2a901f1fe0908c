import type { Descendant } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'

/** By block, since the serializer recognizes unchanged blocks by their identity. */
const trimmed = new WeakMap<Descendant, Descendant>()

/**
 * Removes what nobody sees at the ends of a block's lines: blanks, which Markdown can only store as "&#x20;", and the empty
 * texts in which the caret stands beside a tag or a link, which would be stored as zero-width spaces.
 */
export function trimLines(node: Descendant): Descendant {
  if (!isBlock(node) || node.type === 'code_block') return node
  const known = trimmed.get(node)
  if (known) return known
  const children: Descendant[] = node.children
  const content = children.some(isBlock)
    ? children.map(trimLines)
    : trimLine(children.flatMap(withBlankBehindTag))
  const result = { ...node, children: content }
  trimmed.set(node, result)
  return result
}

/** A tag keeps the blank that was typed behind its name, but in the note this belongs to the text. */
function withBlankBehindTag(node: Descendant): Descendant[] {
  if (node.type !== 'mention' || typeof node.value !== 'string' || !/\s$/.test(node.value)) return [node]
  return [{ ...node, value: node.value.trimEnd() }, { text: ' ' }]
}

const blanksAtEnd = /(?<![ \t\u00A0])[ \t\u00A0]+(?=\n|$)/g
const blanksBeforeBreak = /(?<![ \t\u00A0])[ \t\u00A0]+(?=\n)/g

function trimLine(nodes: Descendant[]): Descendant[] {
  const reversed: Descendant[] = []
  for (const node of nodes.toReversed()) {
    const next = reversed.at(-1)
    const isAtEnd = !next || (isText(next) && next.text.startsWith('\n'))
    if (!isText(node) || (node.text && (node.code || node.html))) reversed.push(node)
    else {
      const text = node.text.replace(isAtEnd ? blanksAtEnd : blanksBeforeBreak, '')
      if (text || !isAtEnd) reversed.push({ ...node, text })
    }
  }
  const first = reversed.at(-1)
  if (!first) return [{ text: '' }]
  const isEmpty = reversed.length > 1 && isText(first) && !first.text
  return reversed.slice(0, isEmpty ? -1 : undefined).reverse()
}
