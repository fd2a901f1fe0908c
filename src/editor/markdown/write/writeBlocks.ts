import type { BlockContent, DefinitionContent, PhrasingContent, RootContent } from 'mdast'
import type { Descendant } from 'platejs'
import type { CodeBlock, EditorBlock, EditorInline, Paragraph } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'
import { ruleOf } from '../elements/markdownRules.ts'
import { isBlock, isInline, isText } from '../nodeKinds.ts'
import { parseTree } from '../read/parseTree.ts'
import { writeInline } from './writeInline.ts'
import { isListBlock, type ListBlock, writeList } from './writeList.ts'
import { writeTable } from './writeTable.ts'

const paragraph = (children: PhrasingContent[]): RootContent => ({ type: 'paragraph', children })

const isContent = (node: RootContent): node is BlockContent | DefinitionContent =>
  node.type !== 'yaml' && node.type !== 'listItem' && !/^table(?:Row|Cell)$/.test(node.type)

/** The Markdown tree of some blocks. A row of list items becomes a list. */
export function writeBlocks(blocks: EditorBlock[]): RootContent[] {
  const written: RootContent[] = []
  let items: ListBlock[] = []
  const finishList = () => {
    written.push(...writeList(items, writeBlock))
    items = []
  }
  for (const block of blocks) {
    if (isListBlock(block)) items.push(block)
    else {
      finishList()
      written.push(...writeBlock(block))
    }
  }
  finishList()
  return written
}

/** What an element holds. Text without a paragraph of its own gets one. */
function writeContent(nodes: Descendant[]): RootContent[] {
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
  return writeBlocks(blocks)
}

function writeBlock(block: EditorBlock): RootContent[] {
  switch (block.type) {
    case 'p':
      return writeParagraph(block)
    case 'h1':
    case 'h2':
    case 'h3':
    case 'h4':
    case 'h5':
    case 'h6': {
      const depth = headingDepths[block.type]
      return [{ type: 'heading', depth, children: writeInline(block.children, 'line') }]
    }
    case 'toggle':
      return [paragraph([html('<toggle>'), ...writeInline(block.children, 'line'), html('</toggle>')])]
    case 'blockquote':
      return [{ type: 'blockquote', children: writeContent(block.children).filter(isContent) }]
    case 'hr':
      return [{ type: 'thematicBreak' }]
    case 'code_block':
      return [writeCode(block)]
    case 'code_drawing': {
      const { drawingMode, code } = block.data
      return [{ type: 'code', lang: 'mermaid', meta: `drawing=${drawingMode}`, value: code }]
    }
    case 'table':
      return [writeTable(block, writeContent)]
    case 'equation':
      return [{ type: 'math', meta: block.meta ?? null, value: block.texExpression }]
    case 'footnoteDefinition': {
      const { identifier } = block
      // A line of blanks in its code would get more of them with each save.
      const children = writeContent(block.children)
        .filter(isContent)
        .map((node) =>
          node.type === 'code' ? { ...node, value: node.value.replace(/^[ \t]+$/gm, '') } : node,
        )
      return [{ type: 'footnoteDefinition', identifier, label: identifier, children }]
    }
    case 'hidden_block':
      return [html(block.source)]
    default:
      return ruleOf(block.type)?.write(block, () => writeContent(block.children)) ?? []
  }
}

const headingDepths = { h1: 1, h2: 2, h3: 3, h4: 4, h5: 5, h6: 6 } as const

const writeCode = ({ lang, meta, children }: CodeBlock): RootContent => ({
  type: 'code',
  lang: lang || null,
  meta: lang && meta ? meta : null,
  value: children
    .map((line) => line.children.map((leaf) => (isText(leaf) ? leaf.text : '')).join(''))
    .join('\n'),
})

/** HTML that was edited may be none any more. What would be read as anything else is written as text. */
function readsAsHtml(source: string): boolean {
  const [node, other] = parseTree(source).children
  return !other && node?.type === 'html' && node.value === source
}

/** The source of a block of HTML. An empty line that was typed into it would end it, and says nothing there. */
function sourceOf(node: EditorInline | undefined): string | undefined {
  if (!node || !isText(node) || !node.html) return undefined
  return [node.text, node.text.replace(/\n\s*\n/g, '\n').trim()].find(readsAsHtml)
}

const hasLinesOfHtml = (node: EditorInline) => isText(node) && node.text.includes('\n') && !!sourceOf(node)

function writeParagraph({ children }: Paragraph): RootContent[] {
  if (children.some(isBlock)) return writeContent(children)
  const source = children.length === 1 && sourceOf(children[0])
  if (source) return [html(source)]
  // What was typed beside a block of HTML is a paragraph of its own. In one with it, its lines would get breaks.
  const at = children.findIndex(hasLinesOfHtml)
  if (at < 0) return [paragraph(endWithoutBreak(writeInline(children, 'paragraph')))]
  return [children.slice(0, at), children.slice(at, at + 1), children.slice(at + 1)]
    .filter((part) => part.some((node) => !isText(node) || node.text))
    .flatMap((part) => writeParagraph({ type: 'p', children: part }))
}

/** Markdown drops a break at the end of a paragraph, but not the end of a line before a tag. */
function endWithoutBreak(nodes: PhrasingContent[]): PhrasingContent[] {
  if (nodes.at(-1)?.type !== 'break') return nodes
  const before = nodes.slice(0, -1)
  const last = before.at(-1)
  if (!last) return [html('<br />')]
  if (last.type === 'break') return [...nodes, html('<br />')]
  if (last.type === 'text') last.value = last.value.trimEnd()
  return [...before, html('\n<br />')]
}
