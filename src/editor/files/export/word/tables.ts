import { hexColor } from './hexColor.ts'
import { twips } from './twips.ts'

interface TablePlace {
  /** The first column is on the right. */
  isRightToLeft?: boolean
  /** In twentieths of a point, like all lengths here. */
  width: number
  indent: number
  /** The paragraphs of a cell with this room. */
  contentOf: (cell: HTMLTableCellElement, width: number) => string
}

const cellPadding = 216
const emptyParagraph = '<w:p/>'
const gap = '<w:p><w:pPr><w:spacing w:after="0" w:line="160" w:lineRule="exact"/></w:pPr></w:p>'

export function tableXml(
  table: HTMLElement,
  { isRightToLeft, width, indent, contentOf }: TablePlace,
): string {
  const rows = [...table.querySelectorAll<HTMLTableRowElement>(':scope > tbody > tr')]
  const widths = columnWidths(rows, width - indent)
  const fill = hexColor(table.style.backgroundColor)
  const borders = table.style.borderTopStyle === 'none' ? '' : allBorders
  /** By column, the merged cell that covers the next rows. */
  const covered = new Map<number, { rows: number; columns: number }>()

  function rowXml({ cells, style }: HTMLTableRowElement): string {
    let xml = ''
    let column = 0
    const continueMerged = () => {
      for (let above = covered.get(column); above && above.rows > 0; above = covered.get(column)) {
        above.rows -= 1
        xml += cellXml(emptyParagraph, { columns: above.columns, merge: '<w:vMerge/>' })
        column += above.columns
      }
    }
    for (const cell of cells) {
      continueMerged()
      const { colSpan: columns, rowSpan } = cell
      const room = widths.slice(column, column + columns).reduce((sum, one) => sum + one, 0)
      const content = contentOf(cell, room - cellPadding)
      xml += cellXml(content.endsWith('</w:p>') ? content : content + emptyParagraph, {
        width: room,
        columns,
        merge: rowSpan > 1 ? '<w:vMerge w:val="restart"/>' : '',
        borders: hiddenBorders(cell),
        fill:
          hexColor(cell.style.backgroundColor) ?? fill ?? (cell.localName === 'th' ? 'F5F5F5' : undefined),
      })
      covered.set(column, { rows: rowSpan - 1, columns })
      column += columns
    }
    continueMerged()
    const height = twips(style.height)
    const properties = height ? `<w:trPr><w:trHeight w:val="${height}" w:hRule="atLeast"/></w:trPr>` : ''
    return `<w:tr>${properties}${xml}</w:tr>`
  }

  const properties = [
    isRightToLeft ? '<w:bidiVisual/>' : '',
    `<w:tblW w:w="${width - indent}" w:type="dxa"/>`,
    `<w:tblInd w:w="${indent}" w:type="dxa"/>`,
    borders,
    '<w:tblLayout w:type="fixed"/>',
    '<w:tblCellMar><w:top w:w="80" w:type="dxa"/></w:tblCellMar>',
  ]
  const grid = widths.map((column) => `<w:gridCol w:w="${column}"/>`).join('')
  // Two tables without a paragraph in between would become one.
  return `<w:tbl><w:tblPr>${properties.join('')}</w:tblPr><w:tblGrid>${grid}</w:tblGrid>${rows.map(rowXml).join('')}</w:tbl>${gap}`
}

/** The widths that the cells of the first row name. The other columns share the rest. */
function columnWidths([first]: HTMLTableRowElement[], total: number): number[] {
  const named = [...(first?.cells ?? [])].flatMap(({ style, colSpan }) => {
    const isShare = style.width.endsWith('%')
    const width = isShare ? (total * Number.parseFloat(style.width)) / 100 : twips(style.width)
    return Array.from({ length: colSpan }, () => width / colSpan)
  })
  const sum = named.reduce((all, width) => all + width, 0)
  const rest = total - sum
  const share = Math.max(rest, 0) / named.filter((width) => !width).length
  // A table that scrolls in the note has to fit on the page.
  const scale = Math.min(total / sum, 1)
  return named.map((width) => Math.round(width * scale || share))
}

const allBorders = `<w:tblBorders>${['top', 'left', 'bottom', 'right', 'insideH', 'insideV']
  .map((side) => `<w:${side} w:val="single" w:sz="4" w:space="0" w:color="CCCCCC"/>`)
  .join('')}</w:tblBorders>`

/** Word knows the sides in this order only. */
function hiddenBorders({ style }: HTMLElement): string {
  const sides = (['top', 'left', 'bottom', 'right'] as const).filter(
    (side) => style.getPropertyValue(`border-${side}-style`) === 'hidden',
  )
  return sides.length > 0
    ? `<w:tcBorders>${sides.map((side) => `<w:${side} w:val="nil"/>`).join('')}</w:tcBorders>`
    : ''
}

interface CellLook {
  width?: number
  columns: number
  merge: string
  borders?: string
  fill?: string
}

function cellXml(content: string, { width, columns, merge, borders, fill }: CellLook): string {
  const properties = [
    width && `<w:tcW w:w="${width}" w:type="dxa"/>`,
    `<w:gridSpan w:val="${columns}"/>`,
    merge,
    borders,
    fill && `<w:shd w:val="clear" w:color="auto" w:fill="${fill}"/>`,
  ]
  return `<w:tc><w:tcPr>${properties.filter(Boolean).join('')}</w:tcPr>${content}</w:tc>`
}
