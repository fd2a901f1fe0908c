import { normalizeMarkdown } from './normalizeMarkdown.ts'
import { replaceOutsideCode } from './outsideCode.ts'

// A text may look like an address and be no link. An invisible comment inside it keeps every reader of the note
// from making it one. The editor's parser gets a sentinel instead, since a comment would split the text.
const marker = '<!--quenzo-unlinked-->'
const sentinel = '\uE000QUENZO_UNLINKED\uE001'

const escapedAutolink = /(?<=[\w+.-])\\(?=@[\w.-])|(?<=\bhttps?)\\(?=:\/\/)|(?<=\bwww)\\(?=\.[\w-])/gi

/** Puts the marker in the place of the backslash with which the editor's writer keeps a text from being a link. */
export const markUnlinkedAutolinks = (text: string): string =>
  replaceOutsideCode(text, escapedAutolink, marker)

/** What the editor's parser reads of a note. */
export const prepareMarkdownForEditor = (text = ''): string =>
  replaceOutsideCode(normalizeMarkdown(text), new RegExp(marker, 'g'), sentinel)

export const withoutSentinel = (text: string): string => text.replaceAll(sentinel, '')

interface Node {
  text?: unknown
  children?: unknown
}

const isNode = (value: unknown): value is Node => typeof value === 'object' && value !== null

function stripNode<T>(node: T): T {
  if (!isNode(node)) return node
  return {
    ...node,
    ...(typeof node.text === 'string' && { text: withoutSentinel(node.text) }),
    ...(Array.isArray(node.children) && { children: node.children.map(stripNode) }),
  }
}

/** Takes the sentinels out of what the editor's parser made. */
export const stripUnlinkedSentinel = <T>(nodes: T[]): T[] => nodes.map(stripNode)
