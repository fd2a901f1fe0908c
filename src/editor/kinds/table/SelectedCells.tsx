import { useEditorRef } from 'platejs/react'
import { useLayoutEffect, useSyncExternalStore } from 'react'
import { watchEditor } from '../../surface/selectionState.ts'
import { selectedCells } from '../../writing/blocks/selectedCells.ts'
import { tableAtCaret } from './tableCommands.ts'

/** Marks the selected cells in the page, without rendering them again. */
export function SelectedCells() {
  const editor = useEditorRef()
  const cells = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => (editor.api.isExpanded() && tableAtCaret(editor) ? pathsOfCells() : ''),
  )
  function pathsOfCells() {
    const paths = selectedCells(editor)
    return paths.length > 1 ? paths.join(' ') : ''
  }
  useLayoutEffect(() => {
    if (!cells) return
    const elements = cells.split(' ').flatMap((path) => {
      const node = editor.api.node(path.split(',').map(Number))?.[0]
      return (node && editor.api.toDOMNode(node)) ?? []
    })
    const table = elements[0]?.closest('table')
    for (const element of elements) element.dataset.tableCellSelected = 'true'
    if (table) table.dataset.tableSelecting = 'true'
    return () => {
      for (const element of elements) delete element.dataset.tableCellSelected
      if (table) delete table.dataset.tableSelecting
    }
  }, [editor, cells])
  return null
}
