import './table.css'
import { useEditorRef } from 'platejs/react'
import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import {
  DropdownMenuItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import { useSelectionState } from '../../surface/selectionState.ts'
import { runCommand } from '../../tools/toolbar/editorCommands.ts'
import { moveInGrid } from '../../tools/toolbar/moveInGrid.ts'
import { ToolbarIconMenu } from '../../tools/toolbar/ToolbarIconMenu.tsx'
import {
  cellSelection,
  columnCommands,
  deleteTable,
  insertTableOfSize,
  mergeCells,
  rowCommands,
  splitCell,
  type TableCommand,
} from './tableCommands.ts'

/** Inserts a table, or changes the one at the caret. */
export function TableToolbarMenu() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isInTable = useSelectionState((state) => state.isInTable)
  // Read once per opening: nothing changes while the menu is open.
  const [{ canMerge, canSplit }, setCells] = useState(() => cellSelection(editor))
  const item = (command: TableCommand, isEnabled = isInTable) => (
    <DropdownMenuItem
      key={command.label}
      disabled={!isEnabled}
      onClick={() => runCommand(editor, command.run)}
    >
      <EditorIcon name={command.icon} />
      {t(command.label)}
    </DropdownMenuItem>
  )
  const trigger = (label: string, icon: EditorIconName, isEnabled = isInTable) => (
    <DropdownMenuSubTrigger disabled={!isEnabled}>
      <EditorIcon name={icon} />
      {t(label)}
    </DropdownMenuSubTrigger>
  )
  return (
    <ToolbarIconMenu
      label={t('table')}
      icon="table"
      className="min-w-45"
      onOpenChange={(isOpen) => isOpen && setCells(cellSelection(editor))}
    >
      <DropdownMenuSub>
        {trigger('table', 'table', true)}
        <DropdownMenuSubContent>
          <TableInsertGrid />
        </DropdownMenuSubContent>
      </DropdownMenuSub>
      <DropdownMenuSub>
        {trigger('cell', 'table-merge')}
        <DropdownMenuSubContent>
          {item(mergeCells, canMerge)}
          {item(splitCell, canSplit)}
        </DropdownMenuSubContent>
      </DropdownMenuSub>
      <DropdownMenuSub>
        {trigger('row', 'table-row-after')}
        <DropdownMenuSubContent>{rowCommands.map((command) => item(command))}</DropdownMenuSubContent>
      </DropdownMenuSub>
      <DropdownMenuSub>
        {trigger('column', 'table-column-after')}
        <DropdownMenuSubContent>{columnCommands.map((command) => item(command))}</DropdownMenuSubContent>
      </DropdownMenuSub>
      {item(deleteTable)}
    </ToolbarIconMenu>
  )
}

const places = Array.from({ length: 64 }, (_, index) => ({
  rows: Math.floor(index / 8) + 1,
  columns: (index % 8) + 1,
}))

interface TableInsertGridProps {
  onInserted?: () => void
}

/** Picks the size of a new table. */
export function TableInsertGrid({ onInserted }: TableInsertGridProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const [size, setSize] = useState({ rows: 0, columns: 0 })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the items inside
    <div role="presentation" className="table-grid" onKeyDown={moveInGrid}>
      <div className="table-grid-cells">
        {places.map(({ rows, columns }) => (
          <DropdownMenuItem
            key={`${rows} ${columns}`}
            aria-label={t('table-of-size', { rows, columns })}
            className="table-grid-cell"
            data-covered={(rows <= size.rows && columns <= size.columns) || undefined}
            onPointerMove={() => setSize({ rows, columns })}
            onFocus={() => setSize({ rows, columns })}
            onClick={() => {
              runCommand(editor, () => insertTableOfSize(editor, rows, columns))
              onInserted?.()
            }}
          />
        ))}
      </div>
      <span aria-hidden="true">
        {size.rows} x {size.columns}
      </span>
    </div>
  )
}
