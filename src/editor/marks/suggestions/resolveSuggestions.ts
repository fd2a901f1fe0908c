import { type Descendant, ElementApi, type TElement, type TText } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import {
  blockSuggestion,
  hasSuggestions,
  inlineSuggestions,
  type SuggestionData,
  withoutSuggestionKeys,
} from './suggestionData.ts'

/** What becomes of a suggestion on a node. One without a decision stays. */
export type Decide = (data: SuggestionData, node: Descendant) => 'accept' | 'reject' | undefined

/** How a note is stored or copied: with what people have suggested, and without an answer that waits for its review. */
export const asStored: Decide = (_, { suggestionTransient }) => (suggestionTransient ? 'reject' : 'accept')

/** What becomes of an answer that waits for its review. What people have suggested stays. */
export const decideAnswer =
  (decision: 'accept' | 'reject'): Decide =>
  (_, { suggestionTransient }) =>
    suggestionTransient ? decision : undefined

/** Whether the decision removes what the suggestion is about. */
const isGone = ({ type }: SuggestionData, decision: ReturnType<Decide>) =>
  decision !== undefined && type !== 'update' && (decision === 'accept') === (type === 'remove')

/** Accepts or rejects suggestions. Blocks without any are returned as they are. */
export function resolveBlocks(blocks: Descendant[], decide: Decide): Descendant[] {
  const resolved: Descendant[] = []
  /** A line whose end is gone, and which continues in the next one. */
  let open: TElement | undefined
  const finish = () => {
    if (open && !isEmptyLine(open)) resolved.push(open)
    open = undefined
  }
  for (const block of blocks) {
    if (!isBlock(block) || (!open && !hasSuggestions(block))) {
      resolved.push(block)
      continue
    }
    const own = blockSuggestion(block)
    const decision = own && decide(own, block)
    const goes = own !== undefined && isGone(own, decision)
    if (goes && !own.isLineBreak) continue
    const original = own?.type === 'update' && decision === 'reject' ? revertUpdate(block, own) : block
    const node: TElement = hasSuggestions(block)
      ? resolveBlock(original, decide, decision !== undefined)
      : block
    if (!isLine(node)) {
      finish()
      resolved.push(node)
      continue
    }
    const line = open ? joinLines(open, node) : node
    if (goes) open = line
    else {
      open = undefined
      resolved.push(line)
    }
  }
  if (open && resolved.length === 0) return [open]
  finish()
  return resolved
}

const resolveBlock = (block: TElement, decide: Decide, isDecided: boolean): TElement => ({
  ...(isDecided ? withoutSuggestionKeys(block) : block),
  children: isLine(block) ? resolveLine(block.children, decide) : resolveBlocks(block.children, decide),
})

/** Whether a block is a line of text, and no box of other blocks, nor a picture. */
export const isLine = ({ type, children }: TElement) =>
  /^(?:p|h\d|toggle|code_line)$/.test(type) && !children.some(isBlock)

const isEmptyLine = ({ children }: TElement) => children.every((child) => isText(child) && !child.text)

/** As the framework does: an empty line gives way to the next one. */
function joinLines(line: TElement, next: TElement): TElement {
  const joined = { ...(isEmptyLine(line) ? next : line) }
  if (next.listStart !== undefined && next.listStyleType === line.listStyleType) {
    joined.listStart = line.listStart ?? 1
  }
  delete joined.suggestion
  if (next.suggestion !== undefined) joined.suggestion = next.suggestion
  joined.children = joinTexts([...line.children, ...next.children])
  return joined
}

function resolveLine(nodes: Descendant[], decide: Decide): Descendant[] {
  const resolved = nodes.flatMap((node): Descendant[] => {
    const decisions = inlineSuggestions(node).map((data) => [data, decide(data, node)] as const)
    if (decisions.some(([data, decision]) => isGone(data, decision))) return []
    let result: Descendant = node
    for (const [data, decision] of decisions) {
      if (decision === 'reject' && data.type === 'update') result = revertUpdate(result, data)
    }
    if (decisions.some(([, decision]) => decision)) {
      result = withoutSuggestionKeys(result, (data) => decide(data, node) !== undefined)
    }
    if (!ElementApi.isElement(result) || !result.children.some(hasSuggestions)) return [result]
    const children = resolveLine(result.children, decide)
    const isEmptyLink = result.type === 'a' && children.every((child) => isText(child) && !child.text)
    return isEmptyLink ? [] : [{ ...result, children }]
  })
  return joinTexts(resolved)
}

/** A copy of a text with the marks that it had before an update. */
export function revertUpdate<Node extends Descendant>(node: Node, data: SuggestionData): Node {
  const copy = { ...node }
  for (const key of Object.keys(data.newProperties ?? {})) delete copy[key]
  return Object.assign(copy, data.properties)
}

/** Merges texts with the same marks, and puts one on either side of each element, as the editor needs it. */
export function joinTexts(nodes: Descendant[]): Descendant[] {
  const joined: Descendant[] = []
  for (const node of nodes) {
    const last = joined.at(-1)
    const link = last && isText(last) && !last.text ? joined.at(-2) : last
    if (ElementApi.isElement(node) && isSameLink(link, node)) {
      // Both halves of a link that was divided.
      const children = joinTexts([...link.children, ...node.children])
      joined.splice(joined.lastIndexOf(link), 2, { ...link, children })
    } else if (!isText(node)) {
      if (!last || !isText(last)) joined.push({ text: '' })
      joined.push(node)
    } else if (last && isText(last) && (!node.text || !last.text || haveSameMarks(last, node))) {
      const marked = last.text ? last : node
      joined[joined.length - 1] = { ...marked, text: last.text + node.text }
    } else joined.push(node)
  }
  const last = joined.at(-1)
  return last && isText(last) ? joined : [...joined, { text: '' }]
}

const isSameLink = (one: Descendant | undefined, other: TElement): one is TElement =>
  ElementApi.isElement(one) &&
  one.type === 'a' &&
  other.type === 'a' &&
  one.url === other.url &&
  one.title === other.title

function haveSameMarks(one: TText, other: TText): boolean {
  const keys = Object.keys(one)
  return (
    keys.length === Object.keys(other).length &&
    keys.every((key) => key === 'text' || isSame(one[key], other[key]))
  )
}

/** In any order of the properties: a block that undo has divided begins with its children. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (!one || !other || typeof one !== 'object' || typeof other !== 'object') return false
  const keys = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...keys].every((key) => isSame(Reflect.get(one, key), Reflect.get(other, key)))
}
