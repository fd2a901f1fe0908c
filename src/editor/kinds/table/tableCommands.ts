import { insertTableRow, mergeTableCells, splitTableCell } from '@platejs/table'
import type { Path, SlateEditor } from 'platejs'
import type { Table, TableCell } from '../../document/document.ts'
import {
  columnCount,
  edgesAround,
  indexAt,
  type PlacedCell,
  placeCells,
  spansOf,
} from '../../document/tableGrid.ts'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import { insertBehind } from '../../writing/blocks/insertBehind.ts'
import { newTable } from '../../writing/blocks/newBlocks.ts'
import { selectedCells, setProperty } from '../../writing/blocks/selectedCells.ts'
import { alignmentsOf, moveHeader } from '../../writing/blocks/tableHeader.ts'
import { deleteColumns, deleteCoveredRows, deleteRows } from './deleteCells.ts'
import { insertColumn } from './insertColumn.ts'

export const tableAtCaret = (editor: SlateEditor) =>
  editor.selection ? editor.api.above<Table>({ match: { type: 'table' } }) : undefined

/** Changes the table at the caret, whose first row stays the header. */
function changeTable(editor: SlateEditor, change: () => void) {
  const [table, at] = tableAtCaret(editor) ?? []
  if (!table || !at) return
  const ref = editor.api.pathRef(at)
  const finish = () => {
    const path = ref.unref()
    if (path) deleteCoveredRows(editor, path)
    const [changed] = (path && editor.api.node<Table>(path)) ?? []
    if (!path || !changed) return
    // The row that stored the alignment may be gone. New or deleted columns would shift it.
    const isSameWidth = columnCount(changed) === columnCount(table)
    moveHeader(editor, path, isSameWidth ? alignmentsOf(table) : undefined)
  }
  editor.tf.withNewBatch(() =>
    editor.tf.withoutNormalizing(() => {
      change()
      finish()
    }),
  )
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

export const insertRowAfter = command('insert-row-after', 'table-row-after', (editor) =>
  insertTableRow(editor, { fromRow: selectedCells(editor).at(-1), select: true }),
)

/** Deletes the rows or columns of the selected cells. In a merged cell, a caret stands in the first that it covers. */
function deleteSelected(
  editor: SlateEditor,
  deleteWithin: (table: Path, edges: ReturnType<typeof edgesAround>) => void,
) {
  const [table, at] = tableAtCaret(editor) ?? []
  const selected = table ? selectedIn(editor, placeCells(table)) : []
  const [first] = selected
  if (!at || !first) return
  const { row: top, column: left } = first
  const isOne = selected.length === 1
  deleteWithin(at, isOne ? { top, bottom: top + 1, left, right: left + 1 } : edgesAround(selected))
  editor.tf.collapse({ edge: 'start' })
}

export const rowCommands = [
  command('insert-row-before', 'table-row-before', (editor) => {
    insertTableRow(editor, { fromRow: selectedCells(editor)[0], before: true, select: true })
  }),
  insertRowAfter,
  command('delete-row', 'table-row-delete', (editor) =>
    deleteSelected(editor, (at, { top, bottom }) => deleteRows(editor, at, top, bottom)),
  ),
]

/** Inserts a column beside the selected cells, and moves the caret into it. */
function insertColumnBeside(editor: SlateEditor, before: boolean) {
  const [table, at] = tableAtCaret(editor) ?? []
  const cells = table ? placeCells(table) : []
  const selected = selectedIn(editor, cells)
  const row = selected.at(before ? 0 : -1)?.row
  if (!at || row === undefined) return
  const { left, right } = edgesAround(selected)
  const column = before ? left : right
  insertColumn(editor, at, column)
  editor.tf.select([...at, row, indexAt(cells, { row, column })], { edge: 'start' })
}

export const columnCommands = [
  command('insert-column-before', 'table-column-before', (editor) => insertColumnBeside(editor, true)),
  command('insert-column-after', 'table-column-after', (editor) => insertColumnBeside(editor, false)),
  command('delete-column', 'table-column-delete', (editor) =>
    deleteSelected(editor, (at, { left, right }) => deleteColumns(editor, at, left, right)),
  ),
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
  const selected = selectedIn(editor, placeCells(table))
  const cells = selected.length > 1 ? selected : []
  return { count: cells.length, canMerge: cells.length > 1 && fillRectangle(cells), canSplit: false }
}

/** Those of the placed cells of a table that are selected, or the one with the caret. */
export function selectedIn(editor: SlateEditor, cells: PlacedCell[]): PlacedCell[] {
  const selected = new Set(selectedCells(editor).map((at) => at.slice(-2).join()))
  return cells.filter(({ row, index }) => selected.has(`${row},${index}`))
}

function fillRectangle(cells: PlacedCell[]): boolean {
  const area = cells.reduce((sum, { cell }) => sum + spansOf(cell).rows * spansOf(cell).columns, 0)
  const { top, bottom, left, right } = edgesAround(cells)
  return area === (bottom - top) * (right - left)
}

export function setCellColor(editor: SlateEditor, background: string | undefined) {
  editor.tf.withoutNormalizing(() => {
    for (const path of selectedCells(editor)) setProperty(editor, path, 'background', background)
  })
}
