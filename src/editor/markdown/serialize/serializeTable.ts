import type { PhrasingContent, RootContent, Table as TableNode } from 'mdast'
import type { Descendant } from 'platejs'
import { boxTags } from '../../../contracts/notes/blockTags.ts'
import type { Table } from '../../document/document.ts'
import { placeCells, spansOf } from '../../document/tableGrid.ts'
import { emptyComment, html } from '../markdownTree.ts'

export function serializeTable(
  table: Table,
  serializeContent: (nodes: Descendant[]) => RootContent[],
): TableNode {
  const { children } = table
  const placed = placeCells(table)
  // Markdown knows no merged cells. What they cover is stored as empty ones, or the text behind them would move under
  // another heading.
  const cells = new Map(placed.map(({ cell, row, column }) => [`${row} ${column}`, cell]))
  // Deleting a selection that ends in a table can leave rows of different lengths.
  const columns = Math.max(...placed.map(({ cell, column }) => column + spansOf(cell).columns))
  const cellAt = (row: number, column: number) => cells.get(`${row} ${column}`)
  return {
    type: 'table',
    align: Array.from({ length: columns }, (_, column) => cellAt(0, column)?.columnAlign ?? null),
    children: children.map((_, row) => ({
      type: 'tableRow',
      children: Array.from({ length: columns }, (_, column) => ({
        type: 'tableCell',
        children: linesOf(serializeContent(cellAt(row, column)?.children ?? [])).flatMap(escapeForCell),
      })),
    })),
  }
}

/** Ends lines and paragraphs alike: a cell is parsed as one paragraph with several lines. */
const lineEnd = '<br/>'

const joinLines = (lines: PhrasingContent[][]): PhrasingContent[] =>
  lines.flatMap((line, index) => (index > 0 ? [html(lineEnd), ...line] : line))

/** The tags around a callout or columns would be text in a cell, and the looks of its text are stored with the table. */
const hiddenTag = new RegExp(`^<(?:/?(?:${boxTags.join('|')})\\b|!-- layout )`)
const isHiddenTag = (node: RootContent) => node.type === 'html' && hiddenTag.test(node.value)

const linesOf = (nodes: RootContent[]) => joinLines(nodes.filter((node) => !isHiddenTag(node)).map(lineOf))

/** Cells can't contain blocks, so only their text and images are stored. */
function lineOf(node: RootContent): PhrasingContent[] {
  switch (node.type) {
    case 'paragraph':
    case 'heading':
      return trimEdges(node.children)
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
      return linesOf(node.children)
    case 'table':
      return joinLines(node.children.flatMap((row) => row.children.map((cell) => cell.children)))
    default:
      return []
  }
}

/** Whitespace at the edges of a cell is part of the table's syntax. */
const trimEdges = (nodes: PhrasingContent[]): PhrasingContent[] =>
  nodes.map((node, index) => {
    if (node.type !== 'text') return node
    const value = index === 0 ? node.value.replace(/^[\s\u200B]+/, '') : node.value
    return { ...node, value: index === nodes.length - 1 ? value.replace(/[\s\u200B]+$/, '') : value }
  })

/** A cell ends at a line end or a "|". In tags, math and bare URLs, a backslash does not escape the latter. */
export function escapeForCell(node: PhrasingContent): PhrasingContent | PhrasingContent[] {
  switch (node.type) {
    case 'break':
      return html(lineEnd)
    case 'html':
      if (node.value === '<br />') return html(lineEnd)
      return html(node.value.replace(/\s*\n\s*/g, ' ').replaceAll('|', '&#124;'))
    case 'inlineMath':
      return { ...node, value: node.value.replaceAll('\\|', '\\Vert ').replaceAll('|', '\\|') }
    case 'inlineCode':
      // A cell has no way to write a backslash before a "|" in one piece of code.
      return node.value
        .split(/(?<=\\)(?=\|)/)
        .flatMap((value, index) => [...(index > 0 ? [html(emptyComment)] : []), { ...node, value }])
    case 'link':
      if (node.data?.bare?.includes('|')) return escapeForCell({ ...node, data: {} })
      return { ...node, children: node.children.flatMap(escapeForCell) }
    case 'emphasis':
    case 'strong':
    case 'delete':
      return { ...node, children: node.children.flatMap(escapeForCell) }
    default:
      return node
  }
}
