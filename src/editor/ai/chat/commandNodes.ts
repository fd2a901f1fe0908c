import {
  type Descendant,
  ElementApi,
  NodeApi,
  type Path,
  PathApi,
  RangeApi,
  type SlateEditor,
  type TRange,
} from 'platejs'
import { boxTypes } from '../../document/blockKinds.ts'
import { selectedBlocks } from '../../surface/blockSelection.ts'
import { selectedCells } from '../../writing/blocks/selectedCells.ts'

/**
 * What a command works on: the blocks that are selected as a whole, several table cells, all blocks that the selected text
 * touches, or the selected part of a single one. Nothing at a caret.
 */
export function commandNodes(editor: SlateEditor, selection: TRange | null): Descendant[] {
  const selected = selectedBlocks(editor)
  if (selected.length > 0) return selected.map(([block]) => block)
  if (!selection || RangeApi.isCollapsed(selection)) return []
  const cells = selectedCells(editor)
  if (cells.length > 1) return cells.flatMap((path) => NodeApi.get(editor, path) ?? [])

  const [start, end] = RangeApi.edges(selection)
  const box = boxAround(editor, PathApi.common(start.path, end.path))
  const [from = 0, to = 0] = [start.path[box.length], end.path[box.length]]
  const blocks = childrenOf(NodeApi.get(editor, box)).slice(from, to + 1)
  // Without words in it, a selection is about its block.
  if (from < to || !editor.api.string(selection).trim()) return blocks
  return box.reduce<Descendant[]>(([node]) => childrenOf(node), NodeApi.fragment(editor, selection))
}

const boxes = ['blockquote', ...boxTypes]

/** The nearest one whose children are blocks of their own, or the note itself. */
function boxAround(editor: SlateEditor, path: Path): Path {
  const node = path.length > 0 ? NodeApi.get(editor, path) : undefined
  const isBox = ElementApi.isElement(node) && boxes.includes(node.type)
  return !node || isBox ? path : boxAround(editor, PathApi.parent(path))
}

const childrenOf = (node: unknown): Descendant[] =>
  typeof node === 'object' && node && 'children' in node && Array.isArray(node.children) ? node.children : []
