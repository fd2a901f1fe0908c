import { type Operation, OperationApi, RangeApi, type SlateEditor, type TRange } from 'platejs'
import { changeWithoutEdit } from '../../document/changeWithoutEdit.ts'

/**
 * Changes the marks of comments. That is no step of undo, but divides and joins texts that the steps are about, and the
 * framework loses words when it adapts them. So the last step takes the change along, and the next one of redo begins by
 * taking it back: each finds the note as it knows it.
 */
export function changeMarks(editor: SlateEditor, change: () => void) {
  changeWithoutEdit(editor, () => {
    const { history } = editor
    const { undos, redos } = history
    const { length } = editor.operations
    Object.assign(history, { undos: [], redos: [] })
    try {
      change()
    } finally {
      Object.assign(history, { undos, redos })
    }
    const changes = editor.operations.slice(length)
    undos.at(-1)?.operations.push(...changes)
    const next = redos.at(-1)
    if (!next) return
    next.operations.unshift(...changes.map((operation) => OperationApi.inverse(operation)).reverse())
    next.selectionBefore = changes.reduce(followChange, next.selectionBefore)
  })
}

const followChange = (range: TRange | null, operation: Operation) =>
  range && RangeApi.transform(range, operation)
