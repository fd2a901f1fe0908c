import type { PhrasingContent, RootContent, Table as TableNode } from 'mdast'
import type { Descendant } from 'platejs'
import type { Table } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'

/** Of a line and of a paragraph: read again, a cell holds one paragraph of several lines. */
const lineEnd = '<br/>'

/** Fits a piece of text into a cell, which ends with its line or at a "|". In a tag or in math "\" escapes nothing. */
function toCell(node: PhrasingContent): PhrasingContent {
  switch (node.type) {
    case 'break':
      return html(lineEnd)
    case 'html':
      if (node.value === '<br />') return html(lineEnd)
      return html(node.value.replace(/\s*\n\s*/g, ' ').replaceAll('|', '&#124;'))
    case 'inlineMath':
      return { ...node, value: node.value.replaceAll('\\|', '\\Vert ').replaceAll('|', '\\|') }
    case 'emphasis':
    case 'strong':
    case 'delete':
    case 'link':
      return { ...node, children: node.children.map(toCell) }
    default:
      return node
  }
}

const joinLines = (lines: PhrasingContent[][]): PhrasingContent[] =>
  lines.flatMap((line, index) => (index > 0 ? [html(lineEnd), ...line] : line))

/** A cell has no blocks, so of each only its text and its pictures can stay. */
function lineOf(node: RootContent): PhrasingContent[] {
  switch (node.type) {
    case 'paragraph':
    case 'heading':
      return withoutEdges(node.children)
    case 'code':
      return joinLines(node.value.split('\n').map((value) => (value ? [{ type: 'inlineCode', value }] : [])))
    case 'math':
      return [{ type: 'inlineMath', value: node.value.replaceAll('\n', ' ') }]
    case 'html':
      return [node]
    case 'blockquote':
    case 'list':
    case 'listItem':
    case 'footnoteDefinition':
      return joinLines(node.children.map(lineOf))
    case 'table':
      return joinLines(node.children.flatMap((row) => row.children.map((cell) => cell.children)))
    default:
      return []
  }
}

/** The blanks at the edges of a cell are those of the table. */
const withoutEdges = (nodes: PhrasingContent[]): PhrasingContent[] =>
  nodes.map((node, index) => {
    if (node.type !== 'text') return node
    const value = index === 0 ? node.value.replace(/^[\s\u200B]+/, '') : node.value
    return { ...node, value: index === nodes.length - 1 ? value.replace(/[\s\u200B]+$/, '') : value }
  })

export function writeTable(
  { children }: Table,
  writeContent: (nodes: Descendant[]) => RootContent[],
): TableNode {
  return {
    type: 'table',
    align: children[0]?.children.map(({ columnAlign }) => columnAlign ?? null) ?? [],
    children: children.map((row) => ({
      type: 'tableRow',
      children: row.children.map((cell) => ({
        type: 'tableCell',
        children: joinLines(writeContent(cell.children).map(lineOf)).map(toCell),
      })),
    })),
  }
}
