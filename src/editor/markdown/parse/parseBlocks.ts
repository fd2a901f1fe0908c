import type {
  Code,
  Definition,
  FootnoteDefinition,
  Html,
  PhrasingContent,
  RootContent,
  Table as TableNode,
} from 'mdast'
import type { TElement } from 'platejs'
import type { EditorBlock, EditorInline, Heading, Table, TableCell } from '../../document/document.ts'
import { enclosingToggles } from '../../document/enclosingToggles.ts'
import { applyLayouts } from '../blockLayouts.ts'
import { emptyText, isBlockTag, parseTagBlock } from '../markdownRules.ts'
import { serializeTree } from '../markdownTree.ts'
import { indentToggleContent } from '../toggleContent.ts'
import { type ElementNode, type Paired, pairElements } from './pairElements.ts'
import { isBreak, labelOf, type ParseContext, parseInline } from './parseInline.ts'
import { parseList, restartNumbering } from './parseList.ts'
import { splitAtBlocks, trimCellLines } from './splitAtBlocks.ts'

export const parseBlocks = (nodes: RootContent[], context: ParseContext): EditorBlock[] =>
  parsePaired(pairTags(nodes, context), context)

const pairTags = (nodes: RootContent[], { markdown, withoutElements }: ParseContext) =>
  withoutElements ? nodes : pairElements(nodes, isBlockTag, markdown)

function parsePaired(nodes: Paired<RootContent>[], context: ParseContext): EditorBlock[] {
  const blocks: EditorBlock[] = []
  for (const [index, node] of nodes.entries()) {
    const last = blocks.at(-1)
    // A note may end with many link definitions. They share one hidden block instead of having one each.
    if (last?.type === 'hidden_block' && node.type === 'definition' && isNextLine(nodes[index - 1], node)) {
      blocks[blocks.length - 1] = { ...last, source: `${last.source}\n${sourceOf(node, context)}` }
    } else if (node.type === 'list' && last?.indent) {
      blocks.push(...restartNumbering(parseBlock(node, context)))
    } else blocks.push(...parseBlock(node, context))
  }
  return indentToggleContent(applyLayouts(blocks))
}

const isNextLine = (before: Paired<RootContent> | undefined, { position }: Definition) =>
  before?.type === 'definition' && before.position?.end.line === (position?.start.line ?? 0) - 1

const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const

const paragraph = (children: EditorInline[]): EditorBlock => ({ type: 'p', children })

const orEmpty = (blocks: EditorBlock[]) => (blocks.length > 0 ? blocks : [paragraph(emptyText())])

function parseBlock(node: Paired<RootContent>, context: ParseContext): EditorBlock[] {
  switch (node.type) {
    case 'paragraph': {
      const { children } = node
      const endsWithBreak = children.length > 1 && isBreak(children.at(-1))
      return splitAtBlocks(parseInline(endsWithBreak ? children.slice(0, -1) : children, context), paragraph)
    }
    case 'heading': {
      const type: Heading['type'] = headings[node.depth - 1] ?? 'h6'
      return splitAtBlocks(parseInline(node.children, context), (children) => ({ type, children }))
    }
    case 'blockquote':
      return [{ type: 'blockquote', children: orEmpty(parseBlocks(node.children, context)) }]
    case 'thematicBreak':
      return [{ type: 'hr', children: emptyText() }]
    case 'code':
      return [parseCode(node)]
    case 'list':
      return parseList(node, {
        pairTags: (children) => pairTags(children, context),
        parseBlock: (child) => parsePaired([child], context),
      })
    case 'table':
      return [parseTable(node, context)]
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
      return parseFootnote(node, context)
    case 'definition':
      return [{ type: 'hidden_block', source: sourceOf(node, context), children: emptyText() }]
    case 'html':
      return parseHtml(node, context)
    case 'element':
      return parseElement(node, context)
    default:
      return []
  }
}

function parseCode({ value, lang, meta }: Code): EditorBlock {
  const drawingMode = /^drawing=(\w+)$/.exec(meta ?? '')?.[1]
  if (lang === 'mermaid' && drawingMode) {
    const data = { drawingType: 'Mermaid', drawingMode, code: value }
    return { type: 'code_drawing', data, children: emptyText() }
  }
  return {
    type: 'code_block',
    ...(lang && { lang }),
    ...(meta && { meta }),
    children: value.split('\n').map((text) => ({ type: 'code_line', children: [{ text }] })),
  }
}

function parseTable({ align, children }: TableNode, context: ParseContext): Table {
  const parseCell = (nodes: PhrasingContent[]): EditorBlock[] =>
    splitAtBlocks(
      parseInline(unescapeMath(nodes), context),
      (inline) => ({ type: 'p', children: inline }),
      trimCellLines,
    )

  const columns = Math.max(align?.length ?? 0, ...children.map((row) => row.children.length))
  return {
    type: 'table',
    children: children.map((row, index) => ({
      type: 'tr',
      children: Array.from({ length: columns }, (_, column): TableCell => {
        const content = parseCell(row.children[column]?.children ?? [])
        const columnAlign = align?.[column]
        return index === 0
          ? { type: 'th', ...(columnAlign && { columnAlign }), children: content }
          : { type: 'td', children: content }
      }),
    })),
  }
}

/** In a cell, "|" is escaped even in math, where the parser leaves the backslash. */
const unescapeMath = (nodes: PhrasingContent[]): PhrasingContent[] =>
  nodes.map((node) =>
    node.type === 'inlineMath' ? { ...node, value: node.value.replaceAll('\\|', '|') } : node,
  )

/** A footnote contains only paragraphs, which wrap all other blocks. Nested footnotes move behind it. */
function parseFootnote(node: FootnoteDefinition, context: ParseContext): EditorBlock[] {
  const { own = [], others = [] } = Object.groupBy(parseBlocks(node.children, context), ({ type }) =>
    type === 'footnoteDefinition' ? 'others' : 'own',
  )
  const toggles = enclosingToggles(own)
  const children: TElement[] = []
  for (const block of orEmpty(own)) {
    // What a toggle holds stays beside it, or its end would be lost with the next save.
    if (toggles.has(block))
      children.push({ type: 'p', children: [...(children.pop()?.children ?? []), block] })
    else children.push(block.type === 'p' ? block : { type: 'p', children: [block] })
  }
  return [{ type: 'footnoteDefinition', identifier: labelOf(node), children }, ...others]
}

/** Returns a link definition on one line. Its source may have several, with the markers of a quote between them. */
function sourceOf(definition: Definition, { markdown }: ParseContext): string {
  const { position } = definition
  const source = markdown.slice(position?.start.offset, position?.end.offset)
  // Without its indent, "[^" would start a footnote.
  return (source.includes('\n') ? serializeTree([definition]) : source).replace(/^\[\^/, '[\\^')
}

export const onlyComments = /^(?:\s*<!--(?:(?!-->)[\s\S])*?-->)+\s*$/
const inlineElement = /^<(?:br|date|span|u|mark|kbd|sub|sup|toggle)\b[^\n]*>$/i

function parseHtml(node: Html, context: ParseContext): EditorBlock[] {
  const source = node.value.trim().replace(/[ \t]+$/gm, '')
  if (onlyComments.test(node.value)) {
    return [{ type: 'hidden_block', source, children: emptyText() }]
  }
  // The parser treats a single tag on a line as an HTML block, even if it is inline.
  if (inlineElement.test(source)) {
    return splitAtBlocks(parseInline([{ ...node, value: source }], context), paragraph)
  }
  // An unclosed comment would hide everything that follows, so it becomes text.
  const isOpen = source.startsWith('<!--') && !source.includes('-->')
  return [paragraph([{ text: source, ...(!isOpen && { html: true }) }])]
}

function parseElement({ tag, children }: ElementNode<RootContent>, context: ParseContext): EditorBlock[] {
  return parseTagBlock(tag, () => orEmpty(parsePaired(children, context)))
}
