import { type Descendant, ElementApi } from 'platejs'
import { isText } from '../../document/nodeKinds.ts'
import { joinTexts } from '../suggestions/resolveSuggestions.ts'
import { hasComments, isCommentKey, threadKey, threadsOf } from './commentMarks.ts'

/** A node without the marks of comments, or without those of some threads. Unmarked nodes are returned as they are. */
export function withoutComments(
  node: Descendant,
  isGone: (thread: string) => boolean = () => true,
): Descendant {
  if (!hasComments(node)) return node
  if (ElementApi.isElement(node)) {
    const children = node.children.map((child) => withoutComments(child, isGone))
    return { ...node, children: children.some(isText) ? joinTexts(children) : children }
  }
  const kept = threadsOf(node).filter((id) => !isGone(id))
  const text = { ...node }
  for (const key of Object.keys(text)) if (isCommentKey(key)) Reflect.deleteProperty(text, key)
  return kept.length === 0
    ? text
    : Object.assign(text, { comment: true }, Object.fromEntries(kept.map((id) => [threadKey(id), true])))
}
