import type { TElement, TText } from 'platejs'
import type { EditorBlock, EditorInline, EditorText, Heading, Media, Paragraph, Toggle } from './document.ts'

const inlineTypes = new Set([
  'a',
  'mention',
  'inline_equation',
  'date',
  'footnoteReference',
  'hidden_inline',
  'mention_input',
  'emoji_input',
  'slash_input',
  'footnoteInput',
])

export const isText = (node: object): node is EditorText => 'text' in node

/** Elements of an unknown type are blocks. */
export const isInline = (node: TElement | TText): node is EditorInline =>
  isText(node) || (typeof node.type === 'string' && inlineTypes.has(node.type))

export const isBlock = (node: TElement | TText): node is EditorBlock => !isInline(node)

export const isHeading = (block: EditorBlock): block is Heading => /^h[1-6]$/.test(block.type)

export type ItemBlock = Paragraph | Heading | Toggle | Media

/** Whether Markdown can store a block as a list item. An image is one if the item contains nothing else. */
export const canBeItem = (block: EditorBlock): block is ItemBlock =>
  block.type === 'p' || block.type === 'toggle' || block.type === 'img' || isHeading(block)
