import { useState } from 'react'
import { type Move, moveOnto } from './rowOrder.ts'

interface DraggedRow {
  key: string
  /** The row under the pointer. */
  over?: string
}

/** Where a row has come to stand, counted from 1. */
export interface PlacedRow {
  key: string
  place: number
  count: number
}

interface RowDragOptions {
  /** The rows among which a row may move, itself included, in their order. */
  rowsAround: (key: string) => readonly string[]
  onMove: (move: Move) => void
}

/** Rows that people put in order: which one they hold, and where it would go. */
export function useRowDrag({ rowsAround, onMove }: RowDragOptions) {
  const [dragged, setDragged] = useState<DraggedRow>()
  const [placed, setPlaced] = useState<PlacedRow>()
  const move = dragged?.over ? moveOnto(rowsAround(dragged.key), dragged.key, dragged.over) : undefined

  function drop(key: string, target: string) {
    const made = moveOnto(rowsAround(key), key, target)
    if (made) onMove(made)
  }

  return {
    /** What a row must carry to be found, and to show what happens to it. */
    attributesOf: (key: string) => ({
      'data-row': key,
      'data-dragged': dragged?.key === key || undefined,
      'data-drop': move?.beside === key ? move.side : undefined,
    }),
    onDrag: setDragged,
    onDrop: drop,
    /** Moves a row by one place, for the keyboard. */
    step(key: string, by: -1 | 1) {
      const rows = rowsAround(key)
      const place = rows.indexOf(key) + by
      const target = rows[place]
      if (!target) return
      drop(key, target)
      setPlaced({ key, place: place + 1, count: rows.length })
    },
    /** The row that the keyboard has moved last. */
    placed,
  }
}
