import type { SlateEditor } from 'platejs'
import { useEditorRef } from 'platejs/react'
import { useEffect, useRef } from 'react'
import { followPointer } from '../../../ui/gestures/followPointer.ts'
import type { Table } from '../../document/document.ts'
import { columnCount, columnWidths, placeCells, spansOf } from '../../document/tableGrid.ts'
import { entryOf } from '../../tools/blocks/blockElements.ts'
import { resizeColumns } from './resizeColumns.ts'

/** How near to an edge the pointer takes hold of it. */
const reach = 4
const fingerReach = 10

/** Above this number of cells the widths change when the drag ends, and only a line follows the pointer. */
const manyCells = 1200

/** An edge of a table that can be dragged: the end of a column, of a row, or where the table begins, which is column -1. */
interface Edge {
  grid: HTMLTableElement
  row?: HTMLTableRowElement
  column?: number
}

/**
 * Changes the widths of columns and the heights of rows. One handle goes to whatever edge the pointer is near, or the
 * finger: it stands at the end of a column that was touched elsewhere.
 */
export function TableResizer() {
  const editor = useEditorRef()
  const handle = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = handle
    return current ? trackEdges(editor, current) : undefined
  }, [editor])
  return <div ref={handle} hidden contentEditable={false} className="table-resizer" />
}

function trackEdges(editor: SlateEditor, handle: HTMLElement): () => void {
  const container = handle.closest<HTMLElement>('.note-editor')
  const controller = new AbortController()
  const { signal } = controller
  let edge: Edge | undefined

  const place = (next: Edge | undefined) => {
    edge = next
    handle.hidden = !next
    if (!next) return
    const box = (next.row ?? next.grid).getBoundingClientRect()
    const origin = handle.offsetParent?.getBoundingClientRect()
    const scrolled = handle.offsetParent?.scrollTop ?? 0
    if (!origin) return
    handle.dataset.direction = next.row ? 'row' : 'column'
    const x = next.row ? box.left : edgeOf(next.grid, next.column ?? 0) - reach
    const view = next.grid.closest('.table-block')?.getBoundingClientRect()
    // A wide table scrolls, and its edge may leave the view.
    if (view) handle.hidden = x > view.right || (!next.row && x < view.left - 2 * reach)
    const y = next.row ? box.bottom - reach : box.top
    handle.style.translate = `${x - origin.left}px ${y - origin.top + scrolled}px`
    handle.style.width = next.row ? `${box.width}px` : ''
    handle.style.height = next.row ? '' : `${box.height}px`
  }

  container?.addEventListener(
    'pointermove',
    (event) => {
      if (event.buttons !== 0 || event.pointerType !== 'mouse' || event.target === handle) return
      const next = edgeAt(editor, event)
      if (next || edge) place(next)
    },
    { signal },
  )
  container?.addEventListener(
    'pointerup',
    (event) => {
      if (event.pointerType !== 'mouse' && event.target !== handle) place(edgeAt(editor, event))
    },
    { signal },
  )
  // The edge moves with its table, and away from the handle when text is written.
  container?.addEventListener('scroll', () => edge && place(edge), { signal, capture: true, passive: true })
  container?.addEventListener('input', () => place(undefined), { signal })

  handle.addEventListener(
    'pointerdown',
    (press) => {
      const dragged = edge
      const block = dragged?.grid.closest('.table-block')
      const [table, path] = (block && entryOf(editor, block)) ?? []
      if (!dragged || !table || !path || press.button !== 0) return
      press.preventDefault()
      press.stopPropagation()
      handle.dataset.dragging = ''
      const positionOf = ({ clientX, clientY }: PointerEvent) => (dragged.row ? clientY : clientX)
      const start = positionOf(press)
      const resize = dragged.row
        ? resizeRow(editor, dragged.row, start)
        : resizeTable(editor, path, dragged, start)
      const move = (event: PointerEvent) => {
        resize.preview(positionOf(event))
        place(dragged)
        if (resize.isDeferred)
          handle.style.translate = `${resize.line(event.clientX)}px ${handle.style.translate.split(' ')[1]}`
      }
      const end = (event: PointerEvent) => {
        delete handle.dataset.dragging
        if (positionOf(event) !== start) resize.write(positionOf(event))
        place(undefined)
      }
      followPointer(handle, press, {
        onMove: move,
        onEnd: end,
        // The edge goes back to where it was.
        onCancel() {
          move(press)
          end(press)
        },
      })
    },
    { signal },
  )
  return () => controller.abort()
}

/** 1, or -1 where the first column is on the right. */
const signOf = (grid: HTMLTableElement) => (grid.matches(':dir(rtl)') ? -1 : 1)

/** Where a column ends in the page. */
function edgeOf(grid: HTMLTableElement, column: number): number {
  const widths = Array.from(grid.querySelectorAll('col'), (col) => Number.parseFloat(col.style.width))
  const { left, right } = grid.getBoundingClientRect()
  const sign = signOf(grid)
  return widths.slice(0, column + 1).reduce((x, width) => x + sign * width, sign > 0 ? left : right)
}

/** The edge near the pointer, if it is over a cell. */
function edgeAt(
  editor: SlateEditor,
  { target, clientX, clientY, pointerType }: PointerEvent,
): Edge | undefined {
  const cell = target instanceof Element ? target.closest<HTMLTableCellElement>('td, th') : null
  const grid = cell?.closest('table')
  const row = cell?.closest('tr')
  if (!cell || !grid || !row) return undefined
  const isTouch = pointerType !== 'mouse'
  const near = isTouch ? fingerReach : reach
  const box = cell.getBoundingClientRect()
  const distances = [clientX - box.left, box.right - clientX]
  const [isStart, isEnd] = (signOf(grid) > 0 ? distances : distances.toReversed()).map((by) => by < near)
  if (!isStart && !isEnd) {
    // A merged cell ends with the last row that it covers.
    if (box.bottom - clientY < near) return { grid, row: grid.rows[row.rowIndex + cell.rowSpan - 1] ?? row }
    if (!isTouch) return undefined
  }
  const block = grid.closest('.table-block')
  const table = block && entryOf(editor, block)?.[0]
  const at = entryOf(editor, cell)?.[1]
  const placed = placeCells({ children: tableRows(table) }).find(
    ({ row, index }) => row === at?.at(-2) && index === at.at(-1),
  )
  if (!placed) return undefined
  return { grid, column: isStart ? placed.column - 1 : placed.column + spansOf(placed.cell).columns - 1 }
}

const isTable = (node: unknown): node is Table =>
  typeof node === 'object' && node !== null && 'type' in node && node.type === 'table'

const tableRows = (node: unknown) => (isTable(node) ? node.children : [])

interface Resize {
  /** Only a line follows the pointer. */
  isDeferred: boolean
  preview: (position: number) => void
  write: (position: number) => void
  line: (position: number) => number
}

function resizeRow(editor: SlateEditor, row: HTMLTableRowElement, start: number): Resize {
  const { height } = row.getBoundingClientRect()
  const sizeAt = (y: number) => Math.max(Math.round(height + y - start), 0)
  return {
    isDeferred: false,
    line: () => 0,
    preview: (y) => {
      row.style.height = `${sizeAt(y)}px`
    },
    write: (y) => {
      const at = entryOf(editor, row)?.[1]
      if (at) editor.tf.setNodes({ size: sizeAt(y) }, { at })
    },
  }
}

function resizeTable(editor: SlateEditor, path: number[], { grid, column = 0 }: Edge, start: number): Resize {
  const table = editor.api.node(path)?.[0]
  const columns = isTable(table) ? columnCount(table) : 0
  const stored = Array.from(
    { length: columns },
    (_, index) => (isTable(table) && table.colSizes?.[index]) || 0,
  )
  const sizes = { colSizes: stored, marginLeft: (isTable(table) && table.marginLeft) || 0 }
  const isDeferred = columns * grid.rows.length > manyCells
  const resized = (x: number) => resizeColumns(sizes, { column, by: (x - start) * signOf(grid) })
  const offset = grid.closest('.note-editor')?.getBoundingClientRect().left ?? 0
  return {
    isDeferred,
    line: (x) => x - offset - reach,
    preview: (x) => {
      if (isDeferred || !isTable(table)) return
      const { colSizes, marginLeft } = resized(x)
      const widths = columnWidths({ ...table, colSizes })
      for (const [index, col] of grid.querySelectorAll('col').entries())
        col.style.width = `${widths[index]}px`
      grid.style.width = `${widths.reduce((sum, width) => sum + width, 0)}px`
      const block = grid.closest<HTMLElement>('.table-block')
      if (block) block.style.paddingInlineStart = `${marginLeft}px`
    },
    write: (x) => {
      const { colSizes, marginLeft } = resized(x)
      // Blocks may have been inserted above since the drag began.
      const block = grid.closest('.table-block')
      const at = block && entryOf(editor, block)?.[1]
      if (at) editor.tf.setNodes(column < 0 ? { colSizes, marginLeft } : { colSizes }, { at })
    },
  }
}
