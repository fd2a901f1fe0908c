import type { Descendant, TElement } from 'platejs'
import { isBlobUrl } from './isBlobUrl.ts'

const mediaTypes = new Set(['img', 'video', 'media_embed', 'mediaEmbed'])
const plainNumber = /^\s*(?:\d+(?:\.\d*)?|\.\d+)\s*$/

const isElement = (node: Descendant): node is TElement => 'children' in node
const isMedia = (node: Descendant) => isElement(node) && mediaTypes.has(node.type)

function normalWidth(width: unknown): unknown {
  if (width === undefined || width === null) return '72%'
  const number = typeof width === 'string' && plainNumber.test(width) ? Number(width) : Infinity
  return Number.isFinite(number) ? number : width
}

function normalizeNode<Node extends Descendant>(node: Node): Node {
  if (!isElement(node)) return node
  const children = Array.isArray(node.children) ? normalizeEditorValue(node.children) : node.children
  return { ...node, children, ...(isMedia(node) && { width: normalWidth(node.width) }) }
}

/** Gives media a width, and drops those whose address lived only in the page that made it. */
export const normalizeEditorValue = <Node extends Descendant>(nodes: Node[]): Node[] =>
  nodes.filter((node) => !(isMedia(node) && isBlobUrl(node.url))).map(normalizeNode)
