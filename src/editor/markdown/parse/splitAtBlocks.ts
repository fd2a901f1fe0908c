import type { EditorBlock, EditorInline } from '../../document/document.ts'
import { isInline, isText } from '../../document/nodeKinds.ts'

interface Neighbours {
  isBehindBlock: boolean
  isBeforeBlock: boolean
}

/** Splits inline content at the blocks in it, which no paragraph can contain, and wraps what is between them. */
export function splitAtBlocks<Wrapped>(
  nodes: (EditorInline | EditorBlock)[],
  wrap: (inline: EditorInline[]) => Wrapped,
  trim: (inline: EditorInline[], neighbours: Neighbours) => EditorInline[] = trimEdges,
): (Wrapped | EditorBlock)[] {
  if (nodes.every(isInline)) return [wrap(nodes.length > 0 ? nodes : [{ text: '' }])]
  const parts: (Wrapped | EditorBlock)[] = []
  let inline: EditorInline[] = []
  const finish = (isBeforeBlock: boolean) => {
    const trimmed = trim(inline, { isBehindBlock: parts.length > 0, isBeforeBlock })
    if (trimmed.length > 0) parts.push(wrap(trimmed))
    inline = []
  }
  for (const node of nodes) {
    if (isInline(node)) inline.push(node)
    else {
      finish(true)
      parts.push(node)
    }
  }
  finish(false)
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

/** For cells, which have no paragraphs: a line end beside a block separates them, and all others are lines. */
export function trimCellLines(
  nodes: EditorInline[],
  { isBehindBlock, isBeforeBlock }: Neighbours,
): EditorInline[] {
  if (nodes.every(isBlank)) {
    const ends = nodes.flatMap((node) => (isText(node) ? (node.text.match(/\n/g) ?? []) : [])).length
    const lines = ends + 1 - Number(isBehindBlock) - Number(isBeforeBlock)
    return lines > 0 ? [{ text: '\n'.repeat(lines - 1) }] : []
  }
  return nodes.map((node, index) => {
    if (!isText(node)) return node
    const text = isBehindBlock && index === 0 ? node.text.replace(/^[ \t]*\n?/, '') : node.text
    const isLast = isBeforeBlock && index === nodes.length - 1
    return { ...node, text: isLast ? text.replace(/\n?[ \t]*$/, '') : text }
  })
}
