import type { Path, SlateEditor } from 'platejs'
import type { TableCell } from '../../document/document.ts'
import { edgesOf, type PlacedCell, placeCells, spansOf } from '../../document/tableGrid.ts'
import { setProperty } from '../../writing/blocks/selectedCells.ts'
import { selectedIn, tableAtCaret } from './tableCommands.ts'

export const borderSides = ['top', 'right', 'bottom', 'left'] as const
type BorderSide = (typeof borderSides)[number]

export interface Borders {
  /** The sides of the selected cells along which there is a line everywhere. */
  sides: BorderSide[]
  /** Whether there is a line at any of the cells. */
  hasLines: boolean
}

/** The borders of the selected cells, or of the one with the caret. */
export function bordersOf(editor: SlateEditor): Borders {
  const { cells, selected } = cellsAround(editor)
  const hasLine = (side: BorderSide) => (cell: PlacedCell) =>
    isDrawn(cell, side) && neighboursOf(cell, side, cells).every((other) => isDrawn(other, opposite[side]))
  return {
    sides: borderSides.filter((side) => cellsAt(side, selected).every(hasLine(side))),
    hasLines: borderSides.some((side) => selected.some(hasLine(side))),
  }
}

/** Draws or removes the lines along some sides of the selected cells, or also those between the cells. */
export function setBorders(
  editor: SlateEditor,
  sides: readonly BorderSide[],
  isShown: boolean,
  isInside = false,
) {
  const { at, cells, selected } = cellsAround(editor)
  const set = ({ row, index }: PlacedCell, side: BorderSide) => {
    const path = [...at, row, index]
    const { borders } = editor.api.node<TableCell>(path)?.[0] ?? {}
    setProperty(editor, path, 'borders', { ...borders, [side]: { size: isShown ? 1 : 0 } })
  }
  editor.tf.withoutNormalizing(() => {
    for (const side of sides) {
      for (const cell of isInside ? selected : cellsAt(side, selected)) {
        set(cell, side)
        for (const neighbour of neighboursOf(cell, side, cells)) set(neighbour, opposite[side])
      }
    }
  })
}

function cellsAround(editor: SlateEditor): { at: Path; cells: PlacedCell[]; selected: PlacedCell[] } {
  const [table, at] = tableAtCaret(editor) ?? []
  const isRightToLeft = table && editor.api.toDOMNode(table)?.matches(':dir(rtl)')
  // The sides are those on the screen, where the first column may be on the right.
  const cells = (table ? placeCells(table) : []).map((placed) =>
    isRightToLeft ? { ...placed, column: -placed.column - spansOf(placed.cell).columns } : placed,
  )
  return { at: at ?? [], cells, selected: selectedIn(editor, cells) }
}

const isDrawn = ({ cell }: PlacedCell, side: BorderSide) => cell.borders?.[side]?.size !== 0

const opposite = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' } as const

/** The outermost of some cells at a side. */
function cellsAt(side: BorderSide, cells: PlacedCell[]): PlacedCell[] {
  const edges = cells.map((cell) => edgesOf(cell)[side])
  const edge = side === 'top' || side === 'left' ? Math.min(...edges) : Math.max(...edges)
  return cells.filter((_, index) => edges[index] === edge)
}

/** The cells that share the line at one side of a cell. A merged one has several. */
function neighboursOf(cell: PlacedCell, side: BorderSide, cells: PlacedCell[]): PlacedCell[] {
  const own = edgesOf(cell)
  const isVertical = side === 'top' || side === 'bottom'
  return cells.filter((other) => {
    const edges = edgesOf(other)
    if (edges[opposite[side]] !== own[side]) return false
    return isVertical
      ? edges.left < own.right && own.left < edges.right
      : edges.top < own.bottom && own.top < edges.bottom
  })
}
