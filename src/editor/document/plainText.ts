/*
 * Turns nodes into text by recursion: siblings are joined with line breaks if one of them is a
 * block, and without a separator otherwise.
 */
import { type Descendant, TextApi } from 'platejs'
import { withoutHashMarks } from '../../markdown/text/escapedHashtags.ts'
import { isBlock } from './nodeKinds.ts'

/** The text of some nodes, with one line per text line and per table row. */
export const plainText = (nodes: Descendant[]): string =>
  nodes.map(textOf).join(nodes.some(isBlock) ? '\n' : '')

function textOf(node: Descendant): string {
  if (TextApi.isText(node)) return withoutHashMarks(node.text)
  const { type, value, identifier, texExpression, rawDate, date, children } = node
  if (type === 'mention') return `#${value}`
  if (type === 'footnoteReference') return `[^${identifier}]`
  if (type === 'tr') return children.map((cell) => plainText([cell])).join('\t')
  // Equations and dates give their source instead of their children, and `rawDate` goes before
  // `date` if both are set.
  const source = texExpression ?? rawDate ?? date
  return typeof source === 'string' ? source : plainText(children)
}
