import type { TElement, TText } from 'platejs'
import type { EditorBlock, EditorInline, EditorText } from '../document.ts'

const inlineTypes = new Set([
  'a',
  'mention',
  'inline_equation',
  'date',
  'footnoteReference',
  'hidden_inline',
  'mention_input',
  'emoji_input',
  'footnoteInput',
])

export const isText = (node: object): node is EditorText => 'text' in node

/** Whether a node stands in a line of text. Whatever else an element is, it stands on its own. */
export const isInline = (node: TElement | TText): node is EditorInline =>
  isText(node) || (typeof node.type === 'string' && inlineTypes.has(node.type))

export const isBlock = (node: TElement | TText): node is EditorBlock => !isInline(node)
