import type { PhrasingContent, RootContent, Table as TableNode } from 'mdast'
import type { Descendant } from 'platejs'
import type { Table } from '../../document.ts'
import { html } from '../elements/MarkdownRule.ts'

const isEmpty = ([first, second]: PhrasingContent[]) =>
  !second && first?.type === 'text' && first.value === '\u200B'

/** A "|" would end the cell also inside a tag, where a backslash is a backslash. */
const inCell = (source: string) => html(source.replace(/\s*\n\s*/g, ' ').replaceAll('|', '&#124;'))

/** A cell is one line of text, so of each block only its text and its pictures can stay. */
function lineOf(node: RootContent): PhrasingContent[] {
  switch (node.type) {
    case 'paragraph':
      if (isEmpty(node.children)) return []
      return node.children.map((child) => {
        if (child.type === 'html') return inCell(child.value)
        return child.type === 'break' ? html('<br />') : child
      })
    case 'heading':
      return node.children.map((child) => {
        if (child.type === 'html') return inCell(child.value)
        return child.type === 'break' ? html('<br />') : child
      })
    case 'code':
      return joinLines(
        node.value
          .split('\n')
          .map((value): PhrasingContent[] => (value ? [{ type: 'inlineCode', value }] : [])),
      )
    case 'math':
      return [{ type: 'inlineMath', value: node.value.replaceAll('\n', ' ') }]
    case 'html':
      return [inCell(node.value)]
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

const joinLines = (lines: PhrasingContent[][]): PhrasingContent[] =>
  lines
    .filter((line) => line.length > 0)
    .flatMap((line, index) => (index > 0 ? [html('<br/>'), ...line] : line))

const escapePipes = (nodes: PhrasingContent[]): PhrasingContent[] =>
  nodes.map((node) =>
    node.type === 'inlineMath'
      ? { ...node, value: node.value.replaceAll('\\|', '\\Vert ').replaceAll('|', '\\|') }
      : node,
  )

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
        children: escapePipes(joinLines(writeContent(cell.children).map(lineOf))),
      })),
    })),
  }
}
