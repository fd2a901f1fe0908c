import type { CodeDrawing, Column, Paragraph, Table, TableCell } from '../../document/document.ts'

export const emptyParagraph = (): Paragraph => ({ type: 'p', children: [{ text: '' }] })

export const newCell = (type: TableCell['type']): TableCell => ({ type, children: [emptyParagraph()] })

/** The first row of a table is its header: Markdown knows no table without one. */
export const newTable = (rows: number, columns: number): Table => ({
  type: 'table',
  children: Array.from({ length: rows }, (_, row) => ({
    type: 'tr',
    children: Array.from({ length: columns }, () => newCell(row === 0 ? 'th' : 'td')),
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
