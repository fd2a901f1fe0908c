import { createPlatePlugin } from 'platejs/react'
import { onDemand } from '../../ui/onDemand.tsx'
import { BlockSelectionPlugin } from '../blocks/blockSelection.ts'

/** Handles, menu and selection of blocks, which load after the text is painted. */
const BlockTools = onDemand(async () => (await import('../blocks/BlockTools.tsx')).BlockTools)

export const BlockSelectionKit = [BlockSelectionPlugin]

const TableTools = onDemand(async () => (await import('../table/TableTools.tsx')).TableTools)

const ColumnLayoutToolbar = onDemand(
  async () => (await import('../columns/ColumnLayoutToolbar.tsx')).ColumnLayoutToolbar,
)

export const DndKit = [
  createPlatePlugin({
    key: 'dnd',
    editOnly: true,
    render: {
      afterEditable: () => (
        <>
          <BlockTools />
          <TableTools />
          <ColumnLayoutToolbar />
        </>
      ),
    },
  }),
]
