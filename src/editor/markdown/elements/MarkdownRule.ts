import type { Html, RootContent } from 'mdast'
import type { TElement } from 'platejs'
import type { EditorBlock } from '../../document.ts'
import { type Attributes, writeTag } from '../tags.ts'

/** How an element that Markdown has no form for stands in a note: as a tag of its own name. */
export interface MarkdownRule {
  read(attributes: Attributes, children: () => EditorBlock[]): EditorBlock
  /** Notes come from many clients: what the element should have may be missing or of another type. */
  write(element: TElement, children: () => RootContent[]): RootContent[]
}

export type MarkdownRules = Record<string, MarkdownRule>

export const html = (value: string): Html => ({ type: 'html', value })

export const voidElement = (name: string, attributes: Record<string, unknown> = {}): RootContent[] => [
  html(writeTag(name, attributes, ' /')),
]

const isEmptyParagraph = (node: RootContent) =>
  node.type === 'paragraph' &&
  node.children.every((child) => child.type === 'text' && child.value === '\u200B')

/** The blank lines between the tags and the content let every Markdown reader see the content as Markdown. */
export const elementAround = (
  name: string,
  attributes: Record<string, unknown>,
  children: RootContent[],
): RootContent[] => [
  html(writeTag(name, attributes)),
  ...(children.every(isEmptyParagraph) ? children.slice(1) : children),
  html(`</${name}>`),
]

export const emptyText = () => [{ text: '' }]
