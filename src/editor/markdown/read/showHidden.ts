import type { Definition, Nodes, Paragraph, Parent, RootContent } from 'mdast'
import { emptyComment } from '../write/partFromWords.ts'
import { onlyComments } from './readBlocks.ts'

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
export function showHidden(tree: Parent, markdown: string, definitions: Map<string, Definition>) {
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
