import './blocks.css'
import { useReadOnly } from 'platejs/react'
import { BlockContextMenu } from './BlockContextMenu.tsx'
import { BlockHandles } from './BlockHandles.tsx'
import { SelectedBlocks } from './SelectedBlocks.tsx'
import { SelectionBand } from './SelectionBand.tsx'

/** What moves and selects whole blocks. There is one for the editor, and none for each block. */
export function BlockTools() {
  if (useReadOnly()) return null
  return (
    <>
      <SelectedBlocks />
      <BlockHandles />
      <SelectionBand />
      <BlockContextMenu />
    </>
  )
}
