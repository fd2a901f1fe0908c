import { type Descendant, ElementApi, type SlateEditor } from 'platejs'
import type { Table, TableCell } from '../../document/document.ts'
import { replaceChildren } from '../../marks/suggestions/replaceChildren.ts'
import { selectedCells } from '../blocks/selectedCells.ts'
import { withCells } from './withCells.ts'

/**
 * Pastes into the table at the caret, and returns what is left to insert. The framework would fill the cells from the
 * caret on, whatever they contain, and drop the text around a pasted table.
 */
export function pasteCells(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  const pasted = fragment.find(isTable)
  if (!pasted) return fragment
  const selected = selectedCells(editor)
  const at = selected[0]?.slice(0, -2)
  const [table] = (at && editor.api.node<Table>(at)) ?? []
  if (!table || !at) return fragment.length === 1 && replaceEmptyLine(editor, fragment) ? [] : fragment
  if (fragment.length > 1) return fragment.flatMap((block) => (isTable(block) ? linesOf(block) : [block]))
  const replaced = selected.flatMap((path) => editor.api.node<TableCell>(path)?.[0] ?? [])
  const { children, filled } = withCells(table, replaced, pasted)
  // Only the cells that differ: to render a long table anew takes seconds.
  editor.tf.withoutNormalizing(() => replaceChildren(editor, at, children))
  const anchor = editor.api.start([...at, ...(filled[0] ?? [])])
  const focus = editor.api.end([...at, ...(filled.at(-1) ?? [])])
  if (anchor && focus) editor.tf.select({ anchor, focus })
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

const isTable = (node: Descendant): node is Table => node.type === 'table'

const childrenOf = (node: unknown): Descendant[] => (ElementApi.isElement(node) ? node.children : [])

const linesOf = (table: Descendant) => childrenOf(table).flatMap(childrenOf).flatMap(childrenOf)
