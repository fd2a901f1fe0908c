import { type Descendant, ElementApi, NodeApi, type Path, PathApi, type SlateEditor } from 'platejs'
import { selectedCells } from '../blocks/selectedCells.ts'

/**
 * Pastes into the table at the caret, and returns what is left to insert. The framework would fill the cells from the
 * caret on, whatever they contain, and drop the text around a pasted table.
 */
export function pasteCells(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  if (!fragment.some(isTable)) return fragment
  const [cell] = selectedCells(editor)
  if (!cell) return fragment.length === 1 && replaceEmptyLine(editor, fragment) ? [] : fragment
  if (fragment.length > 1) return fragment.flatMap((block) => (isTable(block) ? linesOf(block) : [block]))
  const rows = fragment.flatMap(childrenOf).map(childrenOf)
  editor.tf.withoutNormalizing(() => {
    const from = canBeFilled(editor, cell, rows) ? cell : insertRows(editor, cell, rows.length)
    const places = placesFrom(from, rows)
    for (const { path, content } of places) {
      addCells(editor, path)
      editor.tf.replaceNodes(structuredClone(childrenOf(content)), { at: path, children: true })
    }
    const [anchor, focus] = [editor.api.start(from), editor.api.end(places.at(-1)?.path ?? from)]
    if (anchor && focus) editor.tf.select({ anchor, focus })
  })
  return []
}

/** The framework would leave the empty line at the caret above a pasted table. Returns whether there is one. */
function replaceEmptyLine(editor: SlateEditor, fragment: Descendant[]): boolean {
  editor.tf.deleteFragment()
  const [line, at] = editor.api.block() ?? []
  if (line?.type !== 'p' || !at || !editor.api.isEmpty(at)) return false
  editor.tf.replaceNodes(fragment, { at, select: true })
  return true
}

/** Where each of the pasted cells belongs, if the first one belongs to a path. */
const placesFrom = (from: Path, rows: Descendant[][]) => {
  const [row = 0, column = 0] = from.slice(-2)
  return rows.flatMap((cells, down) =>
    cells.map((content, right) => ({ path: [...from.slice(0, -2), row + down, column + right], content })),
  )
}

/** Whether the cells that would be filled are empty, or selected to be replaced. */
function canBeFilled(editor: SlateEditor, from: Path, rows: Descendant[][]): boolean {
  const selected = selectedCells(editor)
  return placesFrom(from, rows).every(({ path }) => {
    const lines = childrenOf(NodeApi.get(editor, path))
    const isEmpty = lines.length === 0 || (lines.length === 1 && editor.api.isEmpty([...path, 0]))
    return isEmpty || (selected.length > 1 && selected.some((other) => PathApi.equals(other, path)))
  })
}

const emptyCell = (type: string) => ({ type, children: [{ type: 'p', children: [{ text: '' }] }] })

/** Inserts rows below that of a cell. Returns the path of the first new cell below it. */
function insertRows(editor: SlateEditor, cell: Path, count: number): Path {
  const below = PathApi.next(PathApi.parent(cell))
  const cells = childrenOf(NodeApi.get(editor, PathApi.parent(cell))).map(() => emptyCell('td'))
  const rows = Array.from({ length: count }, () => ({ type: 'tr', children: structuredClone(cells) }))
  editor.tf.insertNodes(rows, { at: below })
  return [...below, cell.at(-1) ?? 0]
}

/** Adds rows and columns to a table until it has a cell at a path. */
function addCells(editor: SlateEditor, path: Path) {
  const table = path.slice(0, -2)
  const [row = 0, column = 0] = path.slice(-2)
  const count = childrenOf(NodeApi.get(editor, table)).length
  if (row >= count) insertRows(editor, [...table, count - 1, 0], row + 1 - count)
  for (const [index, cells] of childrenOf(NodeApi.get(editor, table)).entries()) {
    for (let next = childrenOf(cells).length; next <= column; next++) {
      editor.tf.insertNodes(emptyCell(index === 0 ? 'th' : 'td'), { at: [...table, index, next] })
    }
  }
}

const isTable = (node: Descendant) => node.type === 'table'

const childrenOf = (node: unknown): Descendant[] => (ElementApi.isElement(node) ? node.children : [])

const linesOf = (table: Descendant) => childrenOf(table).flatMap(childrenOf).flatMap(childrenOf)
