import { type Descendant, ElementApi } from 'platejs'
import { hasComments, isCommentKey } from '../discussions/commentMarks.ts'
import { isText } from '../markdown/nodeKinds.ts'
import { joinTexts, resolveBlocks } from '../suggestions/resolveSuggestions.ts'

/**
 * The document as it is stored: without the marks of comments, which would split its words, and with open suggestions
 * accepted. Blocks without either are returned as they are.
 */
export const withoutDiscussions = (blocks: Descendant[]): Descendant[] =>
  resolveBlocks(blocks, () => 'accept').map(withoutComments)

const known = new WeakMap<Descendant, Descendant>()

function withoutComments(node: Descendant): Descendant {
  if (!hasComments(node)) return node
  if (!ElementApi.isElement(node)) {
    const text = { ...node }
    for (const key of Object.keys(text)) if (isCommentKey(key)) Reflect.deleteProperty(text, key)
    return text
  }
  const last = known.get(node)
  if (last) return last
  const children: Descendant[] = node.children.map(withoutComments)
  const result = { ...node, children: children.some(isText) ? joinTexts(children) : children }
  known.set(node, result)
  return result
}
