import { type Cell, MarkdownTable } from '../elements/MarkdownTable.tsx'
import { plainProperties } from './plainElements.ts'
import type { Read, ReadElement } from './Reading.ts'

const cellsOf = (row: Element | undefined, read: Read): Cell[] =>
  Array.from(row?.children ?? [], (cell) =>
    cell instanceof HTMLElement
      ? { content: read(cell.childNodes), properties: plainProperties(cell) }
      : { content: null },
  )

/** A table of Markdown has a head. One of HTML may be of any shape, and keeps it. */
export const readTable: ReadElement = (element, read) => {
  const [head, body, ...others] = element.children
  if (head?.localName !== 'thead' || others.length > 0) {
    return (
      <div className="table-frame">
        <table>{read(element.children)}</table>
      </div>
    )
  }
  return (
    <MarkdownTable
      head={cellsOf(head.children[0], read)}
      rows={Array.from(body?.children ?? [], (row) => cellsOf(row, read))}
    />
  )
}
