import { type Path, type SlateEditor, type TElement, TextApi, type TText } from 'platejs'
import type { Table } from '../../document/document.ts'
import { cellsBetween, placeCells } from '../../document/tableGrid.ts'

/** The paths of the selected cells, or of the one with the caret. */
export function selectedCells(editor: SlateEditor): Path[] {
  const [[, start] = [], [, end] = []] = editor.api.edgeBlocks({ match: { type: ['td', 'th'] } }) ?? []
  const at = start?.slice(0, -2)
  const [table] = (at && editor.api.node<Table>(at)) ?? []
  if (!at || !table) return []
  const cells = placeCells(table).map((placed) => ({ ...placed, path: [...at, placed.row, placed.index] }))
  const [first, last] = [start, end].map((edge) => cells.find(({ path }) => String(path) === String(edge)))
  return first && last ? cellsBetween(cells, first, last).map(({ path }) => path) : []
}

/** Sets a property of a node. `setNodes` would search the table for its selected cells each time, which takes minutes. */
export function setProperty(editor: SlateEditor, path: Path, key: string, value: unknown) {
  const before = editor.api.node<TElement | TText>(path)?.[0][key]
  if (before === value) return
  const properties = before === undefined ? {} : { [key]: before }
  editor.tf.apply({ type: 'set_node', path, properties, newProperties: { [key]: value } })
}

const textsIn = (editor: SlateEditor, cells: Path[]) =>
  cells.flatMap((at) => [...editor.api.nodes({ at, match: TextApi.isText, voids: true })])

/** Sets a mark in the selected cells, or removes it. Returns false if there are no several. */
export function markCells(editor: SlateEditor, mark: string, value?: unknown): boolean {
  const cells = selectedCells(editor)
  if (cells.length < 2) return false
  editor.tf.withoutNormalizing(() => {
    for (const [, path] of textsIn(editor, cells)) setProperty(editor, path, mark, value)
  })
  return true
}

/** The marks that all text in the selected cells has, or nothing if there are no several. */
export function marksOfCells(editor: SlateEditor): Record<string, unknown> | undefined {
  const cells = editor.api.isExpanded() ? selectedCells(editor) : []
  if (cells.length < 2) return undefined
  const texts = textsIn(editor, cells).map(([text]) => text)
  // An empty cell is stored without marks: "Bold" would have to be pressed twice to remove it from the others.
  const written = texts.filter(({ text }) => text !== '')
  const [{ text: _, ...marks } = { text: '' }, ...others] = written.length > 0 ? written : texts
  return Object.fromEntries(
    Object.entries(marks).filter(([mark, value]) => others.every((text) => text[mark] === value)),
  )
}
