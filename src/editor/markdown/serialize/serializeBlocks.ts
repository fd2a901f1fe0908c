import type { BlockContent, DefinitionContent, PhrasingContent, RootContent } from 'mdast'
import type { Descendant } from 'platejs'
import type { CodeBlock, EditorBlock, EditorInline, Paragraph } from '../../document/document.ts'
import { isBlock, isInline, isText } from '../../document/nodeKinds.ts'
import { plainText } from '../../document/plainText.ts'
import { heldLayoutComment, layoutComments } from '../blockLayouts.ts'
import { ruleOf } from '../markdownRules.ts'
import { html, parseTree } from '../markdownTree.ts'
import { countToggleEnds, toggleEnd } from '../toggleContent.ts'
import { serializeInline } from './serializeInline.ts'
import { isHeldBy, isListBlock, serializeList } from './serializeList.ts'
import { serializeTable } from './serializeTable.ts'

/** What depends on the blocks around a block. */
export interface BlockComments {
  toggleEnds: ReturnType<typeof countToggleEnds>
  layouts: ReturnType<typeof layoutComments>
}

/** Returns the Markdown tree of some blocks. Adjacent list items become a list. Comments are written if given. */
export function serializeBlocks(blocks: EditorBlock[], comments?: BlockComments): RootContent[] {
  const nodes: RootContent[] = []
  let items: EditorBlock[] = []
  const finishList = () => {
    const [first] = items
    if (first)
      nodes.push(...commentBefore(comments?.layouts.get(first)), ...serializeList(items, serializeInList))
    items = []
  }
  for (const block of blocks) {
    if (isListBlock(block) || isHeldBy(items[0], block)) {
      if (comments?.layouts.has(block)) finishList()
      items.push(block)
    } else {
      finishList()
      nodes.push(...commentBefore(comments?.layouts.get(block)), ...serializeBlock(block))
    }
    const ends = comments?.toggleEnds.get(block)
    if (ends) {
      finishList()
      nodes.push(...Array.from({ length: ends }, () => html(toggleEnd)))
    }
  }
  finishList()
  return nodes
}

const commentBefore = (comment?: string) => (comment ? [html(comment)] : [])

const serializeInList = (block: EditorBlock): RootContent[] =>
  isListBlock(block)
    ? serializeBlock(block)
    : [...commentBefore(heldLayoutComment(block)), ...serializeBlock(block)]

function serializeBlock(block: EditorBlock): RootContent[] {
  switch (block.type) {
    case 'p':
      return serializeParagraph(block)
    case 'h1':
    case 'h2':
    case 'h3':
    case 'h4':
    case 'h5':
    case 'h6': {
      const depth = headingDepths[block.type]
      return [{ type: 'heading', depth, children: serializeInline(block.children, 'line') }]
    }
    case 'toggle':
      return [paragraph([html('<toggle>'), ...serializeInline(block.children, 'line'), html('</toggle>')])]
    case 'blockquote':
      return [{ type: 'blockquote', children: serializeContent(block.children).filter(isContent) }]
    case 'hr':
      return [{ type: 'thematicBreak' }]
    case 'code_block':
      return [serializeCode(block)]
    case 'code_drawing': {
      const { drawingMode, code } = block.data
      return [{ type: 'code', lang: 'mermaid', meta: `drawing=${drawingMode}`, value: code }]
    }
    case 'table':
      return [serializeTable(block, serializeContent)]
    case 'equation':
      return [{ type: 'math', meta: block.meta ?? null, value: block.texExpression }]
    case 'footnoteDefinition': {
      const { identifier } = block
      // Lines of whitespace in its code would grow with each save.
      const children = serializeContent(block.children)
        .filter(isContent)
        .map((node) =>
          node.type === 'code' ? { ...node, value: node.value.replace(/^[ \t]+$/gm, '') } : node,
        )
      return [{ type: 'footnoteDefinition', identifier, label: identifier, children }]
    }
    case 'hidden_block':
      return [html(block.source)]
    default:
      return ruleOf(block.type)?.serialize(block, () => serializeContent(block.children)) ?? []
  }
}

const headingDepths = { h1: 1, h2: 2, h3: 3, h4: 4, h5: 5, h6: 6 } as const

const paragraph = (children: PhrasingContent[]): RootContent => ({ type: 'paragraph', children })

const isContent = (node: RootContent): node is BlockContent | DefinitionContent =>
  node.type !== 'yaml' && node.type !== 'listItem' && !/^table(?:Row|Cell)$/.test(node.type)

/** Serializes the children of an element. Inline ones without a paragraph get one. */
function serializeContent(nodes: Descendant[]): RootContent[] {
  const blocks: EditorBlock[] = []
  let inline: EditorInline[] = []
  const finish = () => {
    if (inline.length > 0) blocks.push({ type: 'p', children: inline })
    inline = []
  }
  for (const node of nodes) {
    if (isInline(node)) inline.push(node)
    else if (isBlock(node)) {
      finish()
      blocks.push(node)
    }
  }
  finish()
  const toggleEnds = countToggleEnds(blocks)
  return serializeBlocks(blocks, { toggleEnds, layouts: layoutComments(blocks, toggleEnds) })
}

const serializeCode = ({ lang, meta, children }: CodeBlock): RootContent => ({
  type: 'code',
  lang: lang || null,
  meta: lang && meta ? meta : null,
  value: plainText(children),
})

function serializeParagraph({ children }: Paragraph): RootContent[] {
  if (children.some(isBlock)) return serializeContent(children)
  const source = children.length === 1 && htmlBlockSource(children[0])
  if (source) return [html(source)]
  // Text typed next to an HTML block gets its own paragraph. In a shared one, the lines of the HTML would get breaks.
  const at = children.findIndex(hasLinesOfHtml)
  if (at < 0) return [paragraph(serializeInline(children, 'paragraph'))]
  return [children.slice(0, at), children.slice(at, at + 1), children.slice(at + 1)]
    .filter((part) => part.some((node) => !isText(node) || node.text))
    .flatMap((part) => serializeParagraph({ type: 'p', children: part }))
}

const hasLinesOfHtml = (node: EditorInline) =>
  isText(node) && node.text.includes('\n') && !!htmlBlockSource(node)

/** Returns the source of an HTML block. Blank lines typed into it would end it, so they are removed if necessary. */
function htmlBlockSource(node: EditorInline | undefined): string | undefined {
  if (!node || !isText(node) || !node.html) return undefined
  return [node.text, node.text.replace(/\n\s*\n/g, '\n').trim()].find(isHtmlBlock)
}

/** Edited HTML may not be parsed as an HTML block any more. It is then stored as text. */
function isHtmlBlock(source: string): boolean {
  const [node, other] = parseTree(source).children
  return !other && node?.type === 'html' && node.value === source
}
