import type { Definition, Link, Nodes, Paragraph, Parent, RootContent } from 'mdast'
import { blockTags } from '../../../contracts/notes/blockTags.ts'
import { isMarkup } from '../../../contracts/notes/withoutRemarks.ts'
import { frontMatter } from '../../../contracts/transfer/frontMatter.ts'
import { hiddenElements } from '../../../markdown/render/allowedElements.ts'
import type { EditorDocument } from '../../document/document.ts'
import { emptyComment, parseTree } from '../markdownTree.ts'
import { onlyComments, parseBlocks } from './parseBlocks.ts'

export interface ParseOptions {
  /** Treats every HTML tag as text. */
  withoutElements?: boolean
  /** Definitions of links and footnotes from elsewhere in the note. They don't become blocks. */
  definitions?: string | undefined
  /** Treats as text what would be hidden: comments, front matter, unused definitions, links to nowhere, unknown tags. */
  withoutHidden?: boolean
}

export function parseMarkdown(markdown: string, options: ParseOptions = {}): EditorDocument {
  const text = markdown.replace(/\r\n?/g, '\n')
  const [properties = ''] = frontMatter.exec(text) ?? []
  // The comment ends the last footnote, which would otherwise include indented text after it.
  const before = options.definitions ? `${options.definitions}\n\n${emptyComment}\n\n` : ''
  const source = before + text.slice(properties.length)
  const tree = parseTree(source)
  const definitions = collectDefinitions(tree)
  if (options.withoutHidden) convertHiddenToText(tree, source, definitions)
  const isOwn = ({ position }: RootContent) => (position?.start.offset ?? 0) >= before.length
  const blocks = parseBlocks(before ? tree.children.filter(isOwn) : tree.children, {
    markdown: source,
    definitions,
    withoutElements: options.withoutElements ?? false,
  })
  if (!properties) return blocks
  if (options.withoutHidden) return [{ type: 'p', children: [{ text: properties.trimEnd() }] }, ...blocks]
  return [{ type: 'hidden_block', source: properties.trimEnd(), children: [{ text: '' }] }, ...blocks]
}

function collectDefinitions(node: Nodes, definitions = new Map<string, Definition>()) {
  if (node.type === 'definition' && !definitions.has(node.identifier)) definitions.set(node.identifier, node)
  if (node.type !== 'paragraph' && node.type !== 'table' && 'children' in node) {
    for (const child of node.children) collectDefinitions(child, definitions)
  }
  return definitions
}

/**
 * Turns comments, unused link definitions and links to nowhere into text. Someone who pastes "[Bob]: hello" means a line of
 * a chat, and could neither see nor delete a hidden definition.
 */
function convertHiddenToText(tree: Parent, markdown: string, definitions: Map<string, Definition>) {
  const used = new Set(tree.children.flatMap(referencesIn).map((name) => definitions.get(name)))

  const hiddenText = (node: RootContent): string | undefined => {
    const isComment = node.type === 'html' && onlyComments.test(node.value)
    if (isComment && !isMarkup(node.value)) return node.value
    if (node.type === 'html' && isUndrawn(node.value)) return node.value
    const isHidden =
      node.type === 'definition' ? !used.has(node) : node.type === 'link' && !leadsSomewhere(node)
    if (!isHidden) return undefined
    return markdown.slice(node.position?.start.offset, node.position?.end.offset)
  }

  const convertIn = (parent: Parent) => {
    const children = parent.children.map((node): RootContent => {
      if ('children' in node) convertIn(node)
      const value = hiddenText(node)
      if (value === undefined) return node
      if (!containsBlocks.test(parent.type)) return { type: 'text', value }
      return { type: 'paragraph', position: node.position, children: [{ type: 'text', value }] }
    })
    parent.children = joinLines(children)
  }
  convertIn(tree)
}

/** Tags of notes that browsers don't know. */
const noteTags = new Set<string>([...blockTags, 'date', 'toggle'])

/** Whether it begins with a tag that readers don't see, such as "<port>" in a configuration. */
function isUndrawn(html: string): boolean {
  const name = /^<\/?([a-z][\w.-]*)/i.exec(html)?.[1]?.toLowerCase()
  if (!name || noteTags.has(name)) return false
  // Browsers take any name with a hyphen for a custom element.
  const isUnknown = name.includes('-') || document.createElement(name) instanceof HTMLUnknownElement
  return isUnknown || hiddenElements.has(name)
}

/** In code, "handlers[name](event)" is no link, and readers would not see "event". */
const leadsSomewhere = ({ url }: Link) => /[:/.#?]/.test(url)

const containsBlocks = /^(?:root|blockquote|listItem|footnoteDefinition)$/

function referencesIn(node: Nodes): string[] {
  const own = node.type === 'linkReference' || node.type === 'imageReference' ? [node.identifier] : []
  return 'children' in node ? [...own, ...node.children.flatMap(referencesIn)] : own
}

/** Merges paragraphs on adjacent lines, which were apart only because one looked like a definition. */
function joinLines(nodes: RootContent[]): RootContent[] {
  const joined: RootContent[] = []
  for (const node of nodes) {
    const last = joined.at(-1)
    if (last?.type === 'paragraph' && node.type === 'paragraph' && isNextLine(last, node)) {
      const children: Paragraph['children'] = [...last.children, { type: 'break' }, ...node.children]
      joined[joined.length - 1] = { ...node, children }
    } else joined.push(node)
  }
  return joined
}

const isNextLine = (before: RootContent, node: RootContent) =>
  before.position?.end.line === (node.position?.start.line ?? 0) - 1
