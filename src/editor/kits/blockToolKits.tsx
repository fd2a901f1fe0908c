import { createPlatePlugin } from 'platejs/react'
import { onDemand } from '../../ui/onDemand.tsx'
import { BlockSelectionPlugin } from '../surface/blockSelection.ts'

/** Handles, menu and selection of blocks, which load after the text is painted. */
const BlockTools = onDemand(async () => (await import('../tools/blocks/BlockTools.tsx')).BlockTools)

export const BlockSelectionKit = [BlockSelectionPlugin]

const TableTools = onDemand(async () => (await import('../kinds/table/TableTools.tsx')).TableTools)

const ColumnLayoutToolbar = onDemand(
  async () => (await import('../kinds/columns/ColumnLayoutToolbar.tsx')).ColumnLayoutToolbar,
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
