/*
 * Turns a table of the Markdown tree into one of the editor, cell by cell. The escapes in math are
 * undone before readInline sees a cell, and blocksAround then makes paragraphs of its text beside
 * any blocks in it.
 */
import type { PhrasingContent, Table as TableNode } from 'mdast'
import type { EditorBlock, Table, TableCell } from '../../document.ts'
import { blocksAround } from './blocksAround.ts'
import type { ReadContext } from './ReadContext.ts'
import { readInline } from './readInline.ts'

/** A "|" in a cell has a backslash, also in math, where no other backslash is one of Markdown's. */
const withoutEscapes = (nodes: PhrasingContent[]): PhrasingContent[] =>
  nodes.map((node) =>
    node.type === 'inlineMath' ? { ...node, value: node.value.replaceAll('\\|', '|') } : node,
  )

export function readTable({ align, children }: TableNode, context: ReadContext): Table {
  const readCell = (nodes: PhrasingContent[]): EditorBlock[] =>
    blocksAround(readInline(withoutEscapes(nodes), context), (inline) => ({ type: 'p', children: inline }))

  // Rows may differ in length. Where a row of one cell meets three columns, the other two are read
  // from an empty list of nodes.
  const columns = Math.max(align?.length ?? 0, ...children.map((row) => row.children.length))
  return {
    type: 'table',
    children: children.map((row, index) => ({
      type: 'tr',
      children: Array.from({ length: columns }, (_, column): TableCell => {
        const content = readCell(row.children[column]?.children ?? [])
        const columnAlign = align?.[column]
        // The alignment of a column is kept only in its header cell.
        return index === 0
          ? { type: 'th', ...(columnAlign && { columnAlign }), children: content }
          : { type: 'td', children: content }
      }),
    })),
  }
}
