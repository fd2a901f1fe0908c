import type { EditorBlock, EditorInline } from '../../document/document.ts'
import { isInline, isText } from '../../document/nodeKinds.ts'

/** Splits inline content at the blocks in it, which no paragraph can contain, and wraps what is between them. */
export function splitAtBlocks<Wrapped>(
  nodes: (EditorInline | EditorBlock)[],
  wrap: (inline: EditorInline[]) => Wrapped,
): (Wrapped | EditorBlock)[] {
  if (nodes.every(isInline)) return [wrap(nodes.length > 0 ? nodes : [{ text: '' }])]
  const parts: (Wrapped | EditorBlock)[] = []
  let inline: EditorInline[] = []
  const finish = () => {
    const trimmed = trimEdges(inline)
    if (trimmed.length > 0) parts.push(wrap(trimmed))
    inline = []
  }
  for (const node of nodes) {
    if (isInline(node)) inline.push(node)
    else {
      finish()
      parts.push(node)
    }
  }
  finish()
  return parts
}

const isBlank = (node?: EditorInline) => !!node && isText(node) && /^[\s\u200B]*$/.test(node.text)

/** Removes the whitespace that separated the text from an image. */
function trimEdges(nodes: EditorInline[]): EditorInline[] {
  const from = nodes.findIndex((node) => !isBlank(node))
  if (from < 0) return []
  const trimmed = nodes.slice(from, nodes.findLastIndex((node) => !isBlank(node)) + 1)
  return trimmed.map((node, index) => {
    if (!isText(node)) return node
    const text = index === 0 ? node.text.trimStart() : node.text
    return { ...node, text: index === trimmed.length - 1 ? text.trimEnd() : text }
  })
}
