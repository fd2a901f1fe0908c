import type { Descendant, TElement, TText } from 'platejs'

/** What is suggested for a node, stored in its properties. */
export interface SuggestionData {
  id: string
  /** Milliseconds since 1970. */
  createdAt: number
  type: 'insert' | 'remove' | 'update'
  userId: string
  /** The marks that an update changes or removes. */
  properties?: Record<string, unknown>
  /** The marks that it sets. */
  newProperties?: Record<string, unknown>
  /** It is about the end of the block's last line: the block was split from the next one, or joined with it. */
  isLineBreak?: boolean
}

const prefix = 'suggestion_'

export const suggestionKey = (id: string) => `${prefix}${id}`

export const isSuggestionKey = (key: string) => key.startsWith('suggestion')

const isData = (value: unknown): value is SuggestionData =>
  typeof value === 'object' && value !== null && 'id' in value && 'type' in value

/** The suggestions on a text or an inline element. */
export const inlineSuggestions = (node: TText | TElement): SuggestionData[] =>
  Object.keys(node).flatMap((key) => {
    const value = key.startsWith(prefix) && node[key]
    return isData(value) ? [value] : []
  })

/** Whether a text or an inline element is to be removed. */
export const isRemovedInline = (node: TText | TElement) =>
  inlineSuggestions(node).some(({ type }) => type === 'remove')

export const blockSuggestion = ({ suggestion }: TText | TElement): SuggestionData | undefined =>
  isData(suggestion) ? suggestion : undefined

/** The suggestion that a click on the node opens. */
export const suggestionOf = (node: TText | TElement) =>
  blockSuggestion(node) ?? inlineSuggestions(node).at(-1)

/** By node, since an edit replaces only the changed ones. */
const known = new WeakMap<Descendant, boolean>()

export function hasSuggestions(node: Descendant): boolean {
  const had = known.get(node)
  if (had !== undefined) return had
  const isOwn = suggestionOf(node) !== undefined
  const children: Descendant[] = 'children' in node && Array.isArray(node.children) ? node.children : []
  const has = isOwn || children.some(hasSuggestions)
  known.set(node, has)
  return has
}

/** A copy of a node without its own suggestions, or without some of them. */
export function withoutSuggestionKeys<Node extends TText | TElement>(
  node: Node,
  isGone: (data: SuggestionData) => boolean = () => true,
): Node {
  const copy = { ...node }
  const own = blockSuggestion(node)
  const rest = inlineSuggestions(node).filter((data) => !isGone(data))
  for (const key of Object.keys(copy)) if (isSuggestionKey(key)) delete copy[key]
  if (own && !isGone(own)) return Object.assign(copy, { suggestion: own })
  for (const data of rest) Object.assign(copy, { [suggestionKey(data.id)]: data })
  return rest.length > 0 && 'text' in node ? Object.assign(copy, { suggestion: true }) : copy
}
