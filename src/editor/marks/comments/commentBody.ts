import { isText } from '../../document/nodeKinds.ts'
import type { CommentBody, CommentText } from './Discussion.ts'

/** The marks that a comment may have. */
export const commentMarks = [
  'bold',
  'italic',
  'underline',
  'code',
  'strikethrough',
  'subscript',
  'superscript',
  'highlight',
  'kbd',
]

export const emptyBody = (): CommentBody => [{ type: 'p', children: [{ text: '' }] }]

/** The text of a comment, which is stored beside its document. */
export const bodyText = (body: CommentBody): string =>
  body.map(({ children }) => children.map(({ text }) => text).join('')).join('\n')

/** Reads what the service has stored. An editor stops working with anything that is not a document. */
export function readBody(contentRich: unknown, content: string): CommentBody {
  const paragraphs = childrenOf({ children: contentRich }).map((paragraph) => ({
    type: 'p' as const,
    children: childrenOf(paragraph).flatMap(readText),
  }))
  const body = paragraphs.filter(({ children }) => children.length > 0)
  return bodyText(body).trim() ? body : [{ type: 'p', children: [{ text: content }] }]
}

const childrenOf = (node: object): object[] =>
  'children' in node && Array.isArray(node.children)
    ? node.children.filter((child) => typeof child === 'object' && child !== null)
    : []

function readText(node: object): CommentText[] {
  if (!isText(node)) return childrenOf(node).flatMap(readText)
  if (typeof node.text !== 'string') return []
  const marks = Object.keys(node).filter((key) => commentMarks.includes(key))
  return [{ text: node.text, ...Object.fromEntries(marks.map((mark) => [mark, true])) }]
}
