import type { Definition, Nodes, RootContent } from 'mdast'
import { frontMatter } from '../../../markdown/text/frontMatter.ts'
import type { EditorDocument } from '../../document.ts'
import { parseTree } from './parseTree.ts'
import { readBlocks } from './readBlocks.ts'
import { showHidden } from './showHidden.ts'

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
