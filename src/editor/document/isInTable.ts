import type { Path, SlateEditor, TRange } from 'platejs'

/** Whether a place, or else the selection, is in a table cell, which can only store text and pictures. */
export const isInTable = (editor: SlateEditor, at: Path | TRange | null = editor.selection): boolean =>
  at !== null && !!editor.api.above({ at, match: { type: 'table' } })
