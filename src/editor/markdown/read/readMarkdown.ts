import type { Definition, Nodes, Paragraph, Parent, RootContent } from 'mdast'
import { frontMatter } from '../../../markdown/text/frontMatter.ts'
import type { EditorDocument } from '../../document.ts'
import { emptyComment } from '../write/partFromWords.ts'
import { parseTree } from './parseTree.ts'
import { onlyComments, readBlocks } from './readBlocks.ts'

export interface ReadOptions {
  /** Reads every tag as text. */
  withoutElements?: boolean
  /** Targets of links and footnotes that stand elsewhere in the note. They are not read themselves. */
  definitions?: string | undefined
  /** Reads as text what would show nothing: comments, front matter, targets that no link leads to. */
  hidesNothing?: boolean
}

function collectDefinitions(node: Nodes, definitions = new Map<string, Definition>()) {
  if (node.type === 'definition' && !definitions.has(node.identifier)) definitions.set(node.identifier, node)
  if (node.type !== 'paragraph' && node.type !== 'table' && 'children' in node) {
    for (const child of node.children) collectDefinitions(child, definitions)
  }
  return definitions
}

/** The document that a note's Markdown stands for. */
export function readMarkdown(markdown: string, options: ReadOptions = {}): EditorDocument {
  const text = markdown.replace(/\r\n?/g, '\n')
  const [properties = ''] = frontMatter.exec(text) ?? []
  // Behind a footnote, indented text would belong to it.
  const before = options.definitions ? `${options.definitions}\n\n<!---->\n\n` : ''
  const source = before + text.slice(properties.length)
  const tree = parseTree(source)
  const definitions = collectDefinitions(tree)
  if (options.hidesNothing) showHidden(tree, source, definitions)
  const isOwn = ({ position }: RootContent) => (position?.start.offset ?? 0) >= before.length
  const blocks = readBlocks(before ? tree.children.filter(isOwn) : tree.children, {
    markdown: source,
    definitions,
    withoutElements: options.withoutElements ?? false,
  })
  if (!properties) return blocks
  if (options.hidesNothing) return [{ type: 'p', children: [{ text: properties.trimEnd() }] }, ...blocks]
  return [{ type: 'hidden_block', source: properties.trimEnd(), children: [{ text: '' }] }, ...blocks]
}

const holdsBlocks = /^(?:root|blockquote|listItem|footnoteDefinition)$/

function referencesIn(node: Nodes): string[] {
  const own = node.type === 'linkReference' || node.type === 'imageReference' ? [node.identifier] : []
  return 'children' in node ? [...own, ...node.children.flatMap(referencesIn)] : own
}

const isNextLine = (before: RootContent, node: RootContent) =>
  before.position?.end.line === (node.position?.start.line ?? 0) - 1

/** Lines that only looked like something else are one paragraph again. */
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

/**
 * Makes text of the comments in a tree, and of the targets that none of its links leads to. Whoever pastes
 * "[Bob]: hello" means a line of a chat, and could neither see nor delete what it is to Markdown.
 */
function showHidden(tree: Parent, markdown: string, definitions: Map<string, Definition>) {
  const used = new Set(tree.children.flatMap(referencesIn).map((name) => definitions.get(name)))

  const hiddenText = (node: RootContent): string | undefined => {
    if (node.type === 'html' && node.value !== emptyComment && onlyComments.test(node.value))
      return node.value
    if (node.type !== 'definition' || used.has(node)) return undefined
    return markdown.slice(node.position?.start.offset, node.position?.end.offset)
  }

  const showIn = (parent: Parent) => {
    const shown = parent.children.map((node): RootContent => {
      if ('children' in node) showIn(node)
      const value = hiddenText(node)
      if (value === undefined) return node
      if (!holdsBlocks.test(parent.type)) return { type: 'text', value }
      return { type: 'paragraph', position: node.position, children: [{ type: 'text', value }] }
    })
    parent.children = joinLines(shown)
  }
  showIn(tree)
}
