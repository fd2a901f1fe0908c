import {
  deleteColumn,
  deleteRow,
  insertTableColumn,
  insertTableRow,
  mergeTableCells,
  splitTableCell,
} from '@platejs/table'
import { ElementApi, type SlateEditor } from 'platejs'
import { selectedCells } from '../clipboard/pasteCells.ts'
import { newTable } from '../commands/newBlocks.ts'
import type { Table, TableCell } from '../document/document.ts'
import { insertBehind } from '../toggles/insertBehind.ts'
import type { EditorIconName } from '../toolbar/EditorIcon.tsx'
import { columnCount, type PlacedCell, placeCells, spansOf } from './tableGrid.ts'
import { alignmentsOf, moveHeader } from './tableHeader.ts'

export const tableAtCaret = (editor: SlateEditor) =>
  editor.selection ? editor.api.above<Table>({ match: { type: 'table' } }) : undefined

/** Changes the table at the caret, whose first row stays the header. */
function changeTable(editor: SlateEditor, change: () => void) {
  const [table, at] = tableAtCaret(editor) ?? []
  if (!table || !at) return
  const ref = editor.api.pathRef(at)
  editor.tf.withNewBatch(() => {
    change()
    const path = ref.unref()
    const [changed] = (path && editor.api.node<Table>(path)) ?? []
    if (!path || !changed) return
    // The row that stored the alignment may be gone. New or deleted columns would shift it.
    const isSameWidth = columnCount(changed) === columnCount(table)
    moveHeader(editor, path, isSameWidth ? alignmentsOf(table) : undefined)
  })
}

export interface TableCommand {
  /** A translation key. */
  label: string
  icon: EditorIconName
  run: (editor: SlateEditor) => void
}

const command = (
  label: string,
  icon: EditorIconName,
  change: (editor: SlateEditor) => void,
): TableCommand => ({ label, icon, run: (editor) => changeTable(editor, () => change(editor)) })

export const mergeCells = command('merge-cells', 'table-merge', mergeTableCells)
export const splitCell = command('split-cell', 'table-split', splitTableCell)

export const rowCommands = [
  command('insert-row-before', 'table-row-before', (editor) => insertTableRow(editor, { before: true })),
  command('insert-row-after', 'table-row-after', (editor) => insertTableRow(editor)),
  command('delete-row', 'trash', deleteRow),
]

export const columnCommands = [
  command('insert-column-before', 'table-column-before', (editor) => {
    insertTableColumn(editor, { before: true })
  }),
  command('insert-column-after', 'table-column-after', (editor) => insertTableColumn(editor)),
  command('delete-column', 'trash', deleteColumn),
]

export const deleteTable: TableCommand = {
  label: 'delete-table',
  icon: 'trash',
  run: (editor) => {
    const [, at] = tableAtCaret(editor) ?? []
    if (at) editor.tf.removeNodes({ at })
  },
}

/** Inserts a table behind the current block, or in its place if that is an empty line, and puts the caret into it. */
export function insertTableOfSize(editor: SlateEditor, rows: number, columns: number) {
  const around = editor.api.above({ match: { type: ['table', 'code_block'] } }) ?? editor.api.block()
  if (!around) return
  const [block, path] = around
  const isEmptyLine = block.type === 'p' && editor.api.isEmpty(path)
  editor.tf.withoutNormalizing(() => {
    insertBehind(editor, path, newTable(rows, columns), isEmptyLine)
    if (isEmptyLine) editor.tf.removeNodes({ at: path })
  })
}

export interface CellSelection {
  count: number
  canMerge: boolean
  canSplit: boolean
}

const none: CellSelection = { count: 0, canMerge: false, canSplit: false }

/** What the toolbars need to know of the selected cells. A caret selects none. */
export function cellSelection(editor: SlateEditor): CellSelection {
  const [table, path] = tableAtCaret(editor) ?? []
  if (!table || !path) return none
  if (editor.api.isCollapsed()) {
    const [cell] = editor.api.above<TableCell>({ match: { type: ['td', 'th'] } }) ?? []
    const { rows, columns } = cell ? spansOf(cell) : { rows: 1, columns: 1 }
    return { ...none, canSplit: rows * columns > 1 }
  }
  const selected = new Set(selectedCells(editor).map((at) => at.slice(-2).join()))
  const isSelected = ({ row, index }: PlacedCell) => selected.has(`${row},${index}`)
  const cells = selected.size > 1 ? placeCells(table).filter(isSelected) : []
  return { count: cells.length, canMerge: cells.length > 1 && fillRectangle(cells), canSplit: false }
}

function fillRectangle(cells: PlacedCell[]): boolean {
  const area = cells.reduce((sum, { cell }) => sum + spansOf(cell).rows * spansOf(cell).columns, 0)
  const bottom = Math.max(...cells.map(({ row, cell }) => row + spansOf(cell).rows))
  const right = Math.max(...cells.map(({ column, cell }) => column + spansOf(cell).columns))
  const top = Math.min(...cells.map(({ row }) => row))
  const left = Math.min(...cells.map(({ column }) => column))
  return area === (bottom - top) * (right - left)
}

/** The selected cells, or the one with the caret. */
const cellsToChange = (editor: SlateEditor) => selectedCells(editor)

export function setCellColor(editor: SlateEditor, background: string | undefined) {
  editor.tf.withoutNormalizing(() => {
    for (const at of cellsToChange(editor)) {
      if (background) editor.tf.setNodes({ background }, { at })
      else editor.tf.unsetNodes('background', { at })
    }
  })
}

export const borderSides = ['top', 'right', 'bottom', 'left'] as const
export type BorderSide = (typeof borderSides)[number]

/** The cells at one edge of the selection, with the neighbours whose border is drawn there too. */
export function setBorder(
  editor: SlateEditor,
  sides: readonly BorderSide[],
  isShown: boolean,
  isInside = false,
) {
  const cells = cellsToChange(editor)
  const rows = cells.map((at) => at.at(-2) ?? 0)
  const columns = cells.map((at) => at.at(-1) ?? 0)
  const edges = {
    top: Math.min(...rows),
    bottom: Math.max(...rows),
    left: Math.min(...columns),
    right: Math.max(...columns),
  }
  editor.tf.withoutNormalizing(() => {
    for (const at of cells) {
      for (const side of sides) {
        const place = (side === 'top' || side === 'bottom' ? at.at(-2) : at.at(-1)) ?? 0
        if (!isInside && place !== edges[side]) continue
        setCellBorder(editor, at, side, isShown)
        const neighbour = neighbourOf(at, side)
        if (neighbour) setCellBorder(editor, neighbour, opposite[side], isShown)
      }
    }
  })
}

const opposite = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' } as const

function neighbourOf(at: number[], side: BorderSide): number[] | undefined {
  const [row = 0, column = 0] = at.slice(-2)
  const down = { top: -1, bottom: 1, left: 0, right: 0 }[side]
  const right = { top: 0, bottom: 0, left: -1, right: 1 }[side]
  return row + down < 0 || column + right < 0 ? undefined : [...at.slice(0, -2), row + down, column + right]
}

function setCellBorder(editor: SlateEditor, at: number[], side: BorderSide, isShown: boolean) {
  const [cell] = editor.api.node<TableCell>(at) ?? []
  if (!cell || !ElementApi.isElement(cell)) return
  editor.tf.setNodes({ borders: { ...cell.borders, [side]: { size: isShown ? 1 : 0 } } }, { at })
}

/** Whether a border is drawn at one side of the selected cells. */
export function hasBorder(editor: SlateEditor, side: BorderSide): boolean {
  const cells = cellsToChange(editor)
  return cells.some((at) => editor.api.node<TableCell>(at)?.[0].borders?.[side]?.size !== 0)
}
