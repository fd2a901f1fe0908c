import type { TElement, TText } from 'platejs'
import type { EditorBlock, EditorInline, EditorText, Heading, Media, Paragraph, Toggle } from '../document.ts'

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

export const isHeading = (block: EditorBlock): block is Heading => /^h[1-6]$/.test(block.type)

export type ItemBlock = Paragraph | Heading | Toggle | Media

/** Whether a block can carry the mark of a list in a note: a line of text, or the picture that one was. */
export const canBeItem = (block: EditorBlock): block is ItemBlock =>
  block.type === 'p' || block.type === 'toggle' || block.type === 'img' || isHeading(block)
