import type { Descendant, TElement } from 'platejs'

/** Of media whose width nobody has chosen. */
export const defaultWidth = '72%'

/** Sets the default width of media, and removes those with a blob URL, which only the page that created it can load. */
export const normalizeEditorValue = <Node extends Descendant>(nodes: Node[]): Node[] =>
  nodes.filter((node) => !(isMedia(node) && isBlobUrl(node.url))).map(normalizeNode)

export const isBlobUrl = (url: unknown): boolean => typeof url === 'string' && /^\s*blob:/i.test(url)

const mediaTypes = new Set(['img', 'video', 'media_embed', 'mediaEmbed'])

/** Media get it when they are inserted. Otherwise they would shrink when the note is next opened. */
export const widthOfNew = (type: string) => (mediaTypes.has(type) ? { width: defaultWidth } : undefined)

const isElement = (node: Descendant): node is TElement => 'children' in node
const isMedia = (node: Descendant) => isElement(node) && mediaTypes.has(node.type)

function normalizeNode<Node extends Descendant>(node: Node): Node {
  if (!isElement(node)) return node
  const children = Array.isArray(node.children) ? normalizeEditorValue(node.children) : node.children
  return { ...node, children, ...(isMedia(node) && { width: normalizeWidth(node.width) }) }
}

const plainNumber = /^\s*(?:\d+(?:\.\d*)?|\.\d+)\s*$/

function normalizeWidth(width: unknown): unknown {
  if (width === undefined || width === null) return defaultWidth
  const number = typeof width === 'string' && plainNumber.test(width) ? Number(width) : Infinity
  return Number.isFinite(number) ? number : width
}
