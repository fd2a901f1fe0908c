import { type BlockKind, isItemKind, itemProperties } from '../../document/blockKinds.ts'
import type {
  Callout,
  CodeDrawing,
  Column,
  ColumnGroup,
  EditorBlock,
  Paragraph,
  Table,
  TableCell,
} from '../../document/document.ts'
import { calloutIcon } from './calloutIcon.ts'

/** An empty block of a kind. */
export function newBlock(kind: BlockKind): EditorBlock {
  const children = [{ text: '' }]
  if (isItemKind(kind)) return { type: 'p', ...itemProperties[kind], children }
  switch (kind) {
    case 'blockquote':
      return { type: 'blockquote', children: [emptyParagraph()] }
    case 'callout':
      return { type: 'callout', icon: calloutIcon(), children: [emptyParagraph()] } satisfies Callout
    case 'code_block':
      return { type: 'code_block', children: [{ type: 'code_line', children }] }
    case 'code_drawing':
      return newDrawing('')
    case 'equation':
      return { type: 'equation', texExpression: '', children }
    case 'table':
      return newTable(2, 2)
    case 'action_three_columns':
      return { type: 'column_group', children: newColumns(3) } satisfies ColumnGroup
    default:
      return { type: kind, children }
  }
}

export const emptyParagraph = (): Paragraph => ({ type: 'p', children: [{ text: '' }] })

/** The first row of a table is its header: Markdown knows no table without one. */
export const newTable = (rows: number, columns: number): Table => ({
  type: 'table',
  children: Array.from({ length: rows }, (_, row) => ({
    type: 'tr',
    children: Array.from(
      { length: columns },
      (): TableCell => ({ type: row === 0 ? 'th' : 'td', children: [emptyParagraph()] }),
    ),
  })),
})

export const newColumns = (count: number): Column[] =>
  Array.from({ length: count }, () => ({
    type: 'column',
    width: `${100 / count}%`,
    children: [emptyParagraph()],
  }))

/** A diagram, with its source. */
export const newDrawing = (code: string): CodeDrawing => ({
  type: 'code_drawing',
  data: { drawingType: 'Mermaid', drawingMode: 'Both', code },
  children: [{ text: '' }],
})
