import { useState } from 'react'
import { type Move, moveOnto } from './rowOrder.ts'

interface DraggedRow {
  key: string
  /** The row under the pointer. */
  over?: string
}

export interface MovedRow {
  key: string
  /** Starts at 1. */
  position: number
  count: number
}

interface RowDragOptions {
  /** The keys of the rows among which this row can move, itself included, in order. */
  siblingsOf: (key: string) => readonly string[]
  onMove: (move: Move) => void
}

/** The state of a list whose rows can be reordered by dragging or with the keyboard. */
export function useRowDrag({ siblingsOf, onMove }: RowDragOptions) {
  const [dragged, setDragged] = useState<DraggedRow>()
  const [moved, setMoved] = useState<MovedRow>()
  const move = dragged?.over ? moveOnto(siblingsOf(dragged.key), dragged.key, dragged.over) : undefined

  function drop(key: string, target: string) {
    const result = moveOnto(siblingsOf(key), key, target)
    if (result) onMove(result)
  }

  return {
    /** For the element of a row: `RowDrag` finds it by these, and the stylesheet shows the drop position. */
    rowProps: (key: string) => ({
      'data-sortable-row': key,
      'data-dragged': dragged?.key === key || undefined,
      'data-drop': move?.beside === key ? move.side : undefined,
    }),
    onDrag: setDragged,
    onDrop: drop,
    /** Moves a row by one position, for the keyboard. */
    step(key: string, by: -1 | 1) {
      const rows = siblingsOf(key)
      const index = rows.indexOf(key) + by
      const target = rows[index]
      if (!target) return
      drop(key, target)
      setMoved({ key, position: index + 1, count: rows.length })
    },
    /** The last row moved with the keyboard, for `RowAnnouncement`. */
    moved,
  }
}
