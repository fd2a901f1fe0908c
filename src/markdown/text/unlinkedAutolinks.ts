import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { markEscapedHashtags, withEscapedHashtags } from './escapedHashtags.ts'
import { normalizeMarkdown } from './normalizeMarkdown.ts'

// Text that looks like a URL but is not a link is stored with an HTML comment inside, so that no Markdown parser links
// it. The editor's parser gets a sentinel instead, since a comment would split the text node.
const marker = '<!--quenzo-unlinked-->'
const sentinel = '\uE000QUENZO_UNLINKED\uE001'

const escapedAutolink = /(?<=[\w+.-])\\(?=@[\w.-])|(?<=\bhttps?)\\(?=:\/\/)|(?<=\bwww)\\(?=\.[\w-])/gi

/** Replaces the backslash with which the editor's serializer escapes an autolink. */
export const markUnlinkedAutolinks = (text: string): string =>
  replaceOutsideCode(text, escapedAutolink, marker)

/** Prepares a note's Markdown for the editor's parser. */
export const prepareMarkdownForEditor = (text = ''): string =>
  markEscapedHashtags(replaceOutsideCode(normalizeMarkdown(text), new RegExp(marker, 'g'), sentinel))

/** Prepared Markdown as it was stored. */
export const withMarkers = (prepared: string): string =>
  withEscapedHashtags(prepared.replaceAll(sentinel, marker))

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

/** Removes the sentinels from the parsed document. */
export const stripUnlinkedSentinel = <T>(nodes: T[]): T[] => nodes.map(stripNode)
