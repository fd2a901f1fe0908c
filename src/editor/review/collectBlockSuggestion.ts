import { type Descendant, ElementApi, NodeApi, type Path, PathApi, type TElement } from 'platejs'
import { isBlock } from '../document/nodeKinds.ts'
import type { Comment, Discussion } from '../marks/comments/Discussion.ts'
import {
  blockSuggestion,
  inlineSuggestions,
  suggestionKey,
  suggestionOf,
} from '../marks/suggestions/suggestionData.ts'
import { blockLabel } from './blockSuggestionLabels.ts'
import { formatSuggestionDay } from './formatSuggestionDay.ts'

/** What the card of a suggestion shows. */
export interface BlockSuggestion {
  suggestionId: string
  /** The property of its texts. */
  keyId: string
  type: 'insert' | 'remove' | 'replace' | 'update'
  userId: string
  createdAt: Date
  comments: Comment[]
  newText?: string
  text?: string
  properties?: Record<string, unknown>
  newProperties?: Record<string, unknown>
}

/** A node of a suggestion with its path. */
export type SuggestionEntry = [node: Descendant, path: Path]

/** Between the texts of blocks. */
export const blockSeparator = '__block__'

/** Combines all nodes of a suggestion. They come with their paths, in their order in the note. */
export function collectBlockSuggestion(
  id: string,
  entries: SuggestionEntry[],
  discussions: readonly Discussion[],
): BlockSuggestion | undefined {
  const nodes = childrenFirst(entries)
  const [first] = nodes[0] ?? []
  const data = first && suggestionOf(first)
  if (!data) return undefined
  const texts = { insert: '', remove: '' }
  let properties: Record<string, unknown> = {}
  let newProperties: Record<string, unknown> = {}
  for (const [node, path] of nodes) {
    for (const own of [blockSuggestion(node) ?? [], inlineSuggestions(node)].flat()) {
      // A line that changes its kind with the text around it.
      const isLine = ElementApi.isElement(node) && own.type === 'update'
      if (own.id !== id || isLine) continue
      const hasShownText = nodes.some(([, other]) => PathApi.isAncestor(path, other))
      const text = ElementApi.isElement(node) ? textOf(node, own.isLineBreak, hasShownText) : node.text
      texts[own.type === 'remove' ? 'remove' : 'insert'] += text
      if (own.type !== 'update') continue
      properties = { ...properties, ...own.properties }
      newProperties = { ...newProperties, ...own.newProperties }
    }
  }
  const shared = {
    suggestionId: id,
    keyId: suggestionKey(id),
    userId: data.userId,
    createdAt: new Date(data.createdAt),
    comments: discussions.find((thread) => thread.id === id && !thread.isResolved)?.comments ?? [],
  }
  const { insert: newText, remove: text } = texts
  if (data.type === 'update') return { ...shared, type: 'update', newText, properties, newProperties }
  if (newText && text) return { ...shared, type: 'replace', newText, text }
  if (newText) return { ...shared, type: 'insert', newText }
  return text ? { ...shared, type: 'remove', text } : undefined
}

const childrenFirst = (entries: SuggestionEntry[]) =>
  entries.toSorted(([, one], [, other]) => {
    if (PathApi.isAncestor(one, other)) return 1
    return PathApi.isAncestor(other, one) ? -1 : PathApi.compare(one, other)
  })

function textOf(element: TElement, isLineBreak: boolean | undefined, hasShownText: boolean): string {
  // Its words are counted already, and would be shown twice.
  if (hasShownText) return blockSeparator
  const { value, rawDate, date, texExpression } = element
  if (typeof value === 'string' && value) return value
  if (typeof rawDate === 'string' && rawDate) return rawDate
  if (typeof date === 'string' && date) return formatSuggestionDay(date)
  if (!isBlock(element) && typeof texExpression === 'string' && texExpression) return texExpression
  const text = NodeApi.string(element)
  if (text && !isBlock(element)) return text
  if (!text && isLineBreak) return blockSeparator
  const shown = text && element.type !== 'table' ? rowsOf(element) : blockLabel(element)
  return `${blockSeparator}${shown}${blockSeparator}`
}

/** The text of a block. Those of blocks inside, such as columns or lines of code, would run together. */
function rowsOf(block: TElement): string {
  const inner = block.children.filter((child) => ElementApi.isElement(child)).filter(isBlock)
  return inner.length > 0 ? inner.map(rowsOf).join(blockSeparator) : NodeApi.string(block)
}
