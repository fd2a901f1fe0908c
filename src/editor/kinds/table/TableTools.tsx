import './table.css'
import { useReadOnly } from 'platejs/react'
import { SelectedCells } from './SelectedCells.tsx'
import { TableFloatingToolbar } from './TableFloatingToolbar.tsx'
import { TableResizer } from './TableResizer.tsx'

/** What changes tables. There is one for the editor, and none for each table or cell. */
export function TableTools() {
  if (useReadOnly()) return null
  return (
    <>
      <SelectedCells />
      <TableResizer />
      <TableFloatingToolbar />
    </>
  )
}
