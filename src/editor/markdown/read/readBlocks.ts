/*
 * Turns the block nodes of a Markdown tree into blocks of the editor. readBlocks joins the tags of
 * block elements first, unless the context leaves elements out, and the nodes are then read in
 * their order; quotes, footnotes, lists and elements go through the same reading for what they
 * hold. Text passes through readInline, and blocksAround wraps it around the blocks found in it,
 * so one node can give several blocks. Offsets in the nodes point into `context.markdown`, so tree
 * and text must belong together.
 */
import type {
  Code,
  Definition,
  FootnoteDefinition,
  Html,
  PhrasingContent,
  RootContent,
  Table as TableNode,
} from 'mdast'
import type { EditorBlock, EditorInline, Heading, Table, TableCell } from '../../document.ts'
import { emptyText } from '../elements/MarkdownRule.ts'
import { isBlockTag, readTagBlock } from '../elements/markdownRules.ts'
import { writeTree } from '../write/writeTree.ts'
import { blocksAround } from './blocksAround.ts'
import { type ElementNode, type Paired, pairElements } from './pairElements.ts'
import type { ReadContext } from './ReadContext.ts'
import { isBreak, nameOf, readInline } from './readInline.ts'
import { countedAnew, readList } from './readList.ts'

const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const

const paragraph = (children: EditorInline[]): EditorBlock => ({ type: 'p', children })

export function readBlocks(nodes: RootContent[], context: ReadContext): EditorBlock[] {
  // Without the pairing, tags stay single `html` nodes and end up in readHtml.
  return readPaired(
    context.withoutElements ? nodes : pairElements(nodes, isBlockTag, context.markdown),
    context,
  )
}

/**
 * Expects nodes whose tags are joined already. readElement calls this directly for its children,
 * since pairElements has joined the elements inside of them too.
 */
function readPaired(nodes: Paired<RootContent>[], context: ReadContext): EditorBlock[] {
  const blocks: EditorBlock[] = []
  for (const [index, node] of nodes.entries()) {
    // The last block alone doesn't tell what it came from: a comment gives a `hidden_block` too.
    // So isNextLine looks at the node before as well.
    const last = blocks.at(-1)
    // The targets of links usually follow each other; one block for all spares the editor a long row of them.
    if (last?.type === 'hidden_block' && node.type === 'definition' && isNextLine(nodes[index - 1], node)) {
      blocks[blocks.length - 1] = { ...last, source: `${last.source}\n${sourceOf(node, context)}` }
    } else if (node.type === 'list' && last?.indent) blocks.push(...countedAnew(readBlock(node, context)))
    else blocks.push(...readBlock(node, context))
  }
  return blocks
}

const isNextLine = (before: Paired<RootContent> | undefined, { position }: Definition) =>
  before?.type === 'definition' && before.position?.end.line === (position?.start.line ?? 0) - 1

function readBlock(node: Paired<RootContent>, context: ReadContext): EditorBlock[] {
  switch (node.type) {
    case 'paragraph': {
      const { children } = node
      // Only one break is dropped, so of two at the end the first stays. A paragraph that is
      // nothing but a break keeps it.
      const endsWithBreak = children.length > 1 && isBreak(children.at(-1))
      return blocksAround(readInline(endsWithBreak ? children.slice(0, -1) : children, context), paragraph)
    }
    case 'heading': {
      // Depths count from 1: depth 3 takes `headings[2]`, which is 'h3'.
      const type: Heading['type'] = headings[node.depth - 1] ?? 'h6'
      return blocksAround(readInline(node.children, context), (children) => ({ type, children }))
    }
    case 'blockquote':
      return [{ type: 'blockquote', children: orEmpty(readBlocks(node.children, context)) }]
    case 'thematicBreak':
      return [{ type: 'hr', children: emptyText() }]
    case 'code':
      return [readCode(node)]
    case 'list':
      // readList passes on the nodes of an item one at a time, so neighbours in an item are not
      // joined: two targets there give two blocks.
      return readList(node, (children) => readBlocks(children, context))
    case 'table':
      return [readTable(node, context)]
    case 'math':
      return [
        {
          type: 'equation',
          texExpression: node.value,
          ...(node.meta && { meta: node.meta }),
          children: emptyText(),
        },
      ]
    case 'footnoteDefinition':
      return readFootnote(node, context)
    case 'definition':
      return [{ type: 'hidden_block', source: sourceOf(node, context), children: emptyText() }]
    case 'html':
      return readHtml(node, context)
    case 'element':
      return readElement(node, context)
    default:
      return []
  }
}

/**
 * Gives an empty quote, footnote or element one empty paragraph, so that its children are never an
 * empty list.
 */
const orEmpty = (blocks: EditorBlock[]) => (blocks.length > 0 ? blocks : [paragraph(emptyText())])

/** A footnote holds paragraphs, whatever else is in it inside of one, and no other footnote. */
function readFootnote(node: FootnoteDefinition, context: ReadContext): EditorBlock[] {
  // A group without blocks is missing from the answer, hence the defaults. Footnotes found inside
  // move behind this one as its neighbours.
  const { own = [], others = [] } = Object.groupBy(readBlocks(node.children, context), ({ type }) =>
    type === 'footnoteDefinition' ? 'others' : 'own',
  )
  const children = orEmpty(own).map((block) =>
    block.type === 'p' ? block : { type: 'p' as const, children: [block] },
  )
  return [{ type: 'footnoteDefinition', identifier: nameOf(node), children }, ...others]
}

/** A target that runs over lines, perhaps with the marks of a quote before each, is written anew in one. */
function sourceOf(definition: Definition, { markdown }: ReadContext): string {
  const { position } = definition
  const source = markdown.slice(position?.start.offset, position?.end.offset)
  // Less far in than it stood, "[^" would begin a footnote.
  return (source.includes('\n') ? writeTree([definition]) : source).replace(/^\[\^/, '[\\^')
}

function readCode({ value, lang, meta }: Code): EditorBlock {
  // The whole meta has to match: "drawing=code" gives the mode "code", while any further word
  // leaves an ordinary code block that keeps its meta.
  const drawingMode = /^drawing=(\w+)$/.exec(meta ?? '')?.[1]
  if (lang === 'mermaid' && drawingMode) {
    const data = { drawingType: 'Mermaid', drawingMode, code: value }
    return { type: 'code_drawing', data, children: emptyText() }
  }
  // Each line becomes a `code_line`, empty ones too. Code without content still gets one, as
  // splitting an empty text gives one empty piece.
  return {
    type: 'code_block',
    ...(lang && { lang }),
    ...(meta && { meta }),
    children: value.split('\n').map((text) => ({ type: 'code_line', children: [{ text }] })),
  }
}

export const onlyComments = /^(?:\s*<!--[\s\S]*?-->)+\s*$/
/**
 * The `\b` keeps `u` from matching `<ul>`, and `[^\n]*` turns down a source of several lines.
 */
const lineElement = /^<(?:br|date|span|u|mark|kbd|sub|sup|toggle)\b[^\n]*>$/i

function readHtml(node: Html, context: ReadContext): EditorBlock[] {
  const source = node.value.trim().replace(/[ \t]+$/gm, '')
  if (onlyComments.test(node.value)) {
    return [{ type: 'hidden_block', source, children: emptyText() }]
  }
  // A lone tag on a line begins a block of HTML, also where it belongs into a text.
  if (lineElement.test(source)) {
    return blocksAround(readInline([{ ...node, value: source }], context), paragraph)
  }
  // A comment that ends in another block would hide all that follows it.
  const isOpen = source.startsWith('<!--') && !source.includes('-->')
  // Without the `html` mark, an unfinished `<!-- draft` is plain text; `<div>` keeps the mark.
  return [paragraph([{ text: source, ...(!isOpen && { html: true }) }])]
}

function readElement({ tag, children }: ElementNode<RootContent>, context: ReadContext): EditorBlock[] {
  return readTagBlock(tag, () => orEmpty(readPaired(children, context)))
}

/** A "|" in a cell has a backslash, also in math, where no other backslash is one of Markdown's. */
const withoutEscapes = (nodes: PhrasingContent[]): PhrasingContent[] =>
  nodes.map((node) =>
    node.type === 'inlineMath' ? { ...node, value: node.value.replaceAll('\\|', '|') } : node,
  )

function readTable({ align, children }: TableNode, context: ReadContext): Table {
  const readCell = (nodes: PhrasingContent[]): EditorBlock[] =>
    blocksAround(readInline(withoutEscapes(nodes), context), (inline) => ({ type: 'p', children: inline }))

  // The widest row counts, also beyond the alignments: with two of these and a row of three cells,
  // each row gets three.
  const columns = Math.max(align?.length ?? 0, ...children.map((row) => row.children.length))
  return {
    type: 'table',
    children: children.map((row, index) => ({
      type: 'tr',
      children: Array.from({ length: columns }, (_, column): TableCell => {
        const content = readCell(row.children[column]?.children ?? [])
        const columnAlign = align?.[column]
        return index === 0
          ? { type: 'th', ...(columnAlign && { columnAlign }), children: content }
          : { type: 'td', children: content }
      }),
    })),
  }
}
