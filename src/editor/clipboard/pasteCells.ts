import { getTableGridAbove, insertTableColumn, insertTableRow } from '@platejs/table'
import { type Descendant, ElementApi, NodeApi, type Path, PathApi, type SlateEditor } from 'platejs'

/**
 * Prepares the table at the caret for a pasted fragment, and returns what to insert. The framework fills the cells from
 * the caret on with those of a pasted table, whatever they contain, and drops the text around that table.
 */
export function makeRoomForCells(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  const anchor = editor.selection?.anchor
  const [cell] = anchor ? getTableGridAbove(editor, { at: anchor, format: 'cell' }) : []
  if (!cell || !fragment.some(isTable)) return fragment
  if (fragment.length > 1) return fragment.flatMap((block) => (isTable(block) ? linesOf(block) : [block]))
  const rows = fragment.flatMap(childrenOf)
  if (!canBeFilled(editor, cell[1], rows)) insertCells(editor, cell[1], rows)
  return fragment
}

/** Whether the cells from one on that some rows would fill are empty, or selected to be replaced. */
function canBeFilled(editor: SlateEditor, from: Path, rows: Descendant[]): boolean {
  const selected = getTableGridAbove(editor, { format: 'cell' }).map(([, path]) => path)
  const isFree = (path: Path) => {
    const isSelected = selected.length > 1 && selected.some((other) => PathApi.equals(other, path))
    const lines = childrenOf(NodeApi.get(editor, path))
    return isSelected || lines.length === 0 || (lines.length === 1 && editor.api.isEmpty([...path, 0]))
  }
  const [row = 0, column = 0] = from.slice(-2)
  return rows.every((cells, down) =>
    childrenOf(cells).every((_, right) => isFree([...from.slice(0, -2), row + down, column + right])),
  )
}

/** Inserts empty cells for some rows below a cell, and puts the caret into the first one. */
function insertCells(editor: SlateEditor, cell: Path, rows: Descendant[]) {
  const above = PathApi.parent(cell)
  const column = cell.at(-1) ?? 0
  const width = column + Math.max(...rows.map((cells) => childrenOf(cells).length))
  // The framework would look for the cells of a new column where they were before the rows came.
  for (let next = childrenOf(NodeApi.get(editor, above)).length; next < width; next++) {
    insertTableColumn(editor, { fromCell: [...above, next - 1] })
  }
  for (const _ of rows) insertTableRow(editor, { fromRow: above })
  editor.tf.select(editor.api.start([...PathApi.next(above), column]))
}

const isTable = (node: Descendant) => node.type === 'table'

const childrenOf = (node: unknown): Descendant[] => (ElementApi.isElement(node) ? node.children : [])

const linesOf = (table: Descendant) => childrenOf(table).flatMap(childrenOf).flatMap(childrenOf)
