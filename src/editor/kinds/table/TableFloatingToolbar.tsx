import './table.css'
import { useEditorRef } from 'platejs/react'
import { use, useState, useSyncExternalStore } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useDelayedFlag } from '../../../ui/useDelayedFlag.ts'
import { CaretPanel } from '../../surface/CaretPanel.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { watchEditor } from '../../surface/selectionState.ts'
import { scrollerOf } from '../../tools/blocks/blockElements.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { runCommand } from '../../tools/toolbar/editorCommands.ts'
import { useFocusWithTools } from '../../tools/toolbar/openToolbars.ts'
import { elementOf, type TextBeside, textBeside, useRoomBelow } from '../../tools/toolbar/roomBelow.ts'
import { Toolbar, ToolbarGroup, ToolbarSeparator } from '../../tools/toolbar/Toolbar.tsx'
import { ToolbarButton } from '../../tools/toolbar/ToolbarButton.tsx'
import { CellBordersMenu, CellColorMenu } from './cellMenus.tsx'
import {
  type CellSelection,
  cellSelection,
  columnCommands,
  deleteTable,
  mergeCells,
  rowCommands,
  splitCell,
  type TableCommand,
  tableAtCaret,
} from './tableCommands.ts'

/** Selecting with the pointer passes through many ranges. */
const openingDelay = 150

/** The toolbar of the table with the caret. One serves all tables of the editor. */
export function TableFloatingToolbar() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isFocused = useFocusWithTools()
  const cells = useCellSelection()
  const isRange = cells !== undefined && cells.count > 1
  const isRangeSettled = useDelayedFlag(isRange, openingDelay)
  const [hasOpenMenu, setOpenMenu] = useState(false)
  const isActive = cells !== undefined && (isFocused || hasOpenMenu)
  const isOpen = isActive && (isRange ? isRangeSettled && cells.canMerge : cells.count !== 1)
  useRoomBelow(editor, isOpen && cells.isBetweenText ? cells.table : undefined)
  if (!isOpen) return null

  const button = ({ label, icon, run }: TableCommand) => (
    <ToolbarButton
      key={label}
      aria-label={t(label)}
      tooltip={t(label)}
      onClick={() => runCommand(editor, run)}
    >
      <EditorIcon name={icon} />
    </ToolbarButton>
  )
  return (
    <CaretPanel
      anchor={{
        getBoundingClientRect: () => boxOfTable(editor),
        // It moves when a sheet grows by the room below it.
        contextElement: elementOf(editor, cells.table),
      }}
      side={cells.isBelowText ? 'bottom' : 'top'}
      align="center"
      sideOffset={4}
      className="table-toolbar"
    >
      <Toolbar aria-label={t('table')}>
        <ToolbarGroup>
          <CellColorMenu onOpenChange={setOpenMenu} />
          {cells.canMerge && button(mergeCells)}
          {cells.canSplit && button(splitCell)}
          <CellBordersMenu onOpenChange={setOpenMenu} />
          {!isRange && button(deleteTable)}
        </ToolbarGroup>
        {!isRange && (
          <>
            <ToolbarSeparator />
            <ToolbarGroup>{rowCommands.map(button)}</ToolbarGroup>
            <ToolbarSeparator />
            <ToolbarGroup>{columnCommands.map(button)}</ToolbarGroup>
          </>
        )}
      </Toolbar>
    </CaretPanel>
  )
}

interface SelectedTable extends CellSelection, TextBeside {
  /** Its id. */
  table: string
}

/** What is selected of a table. Undefined outside of tables. */
function useCellSelection(): SelectedTable | undefined {
  const editor = useEditorRef()
  const formattingBar = use(EditorHostContext)?.toolbarPortal
  const state = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => {
      const [table, path] = tableAtCaret(editor) ?? []
      if (!table || !path) return ''
      const beside = textBeside(editor, path, formattingBar)
      return JSON.stringify({ ...cellSelection(editor), ...beside, table: table.id })
    },
  )
  return state ? JSON.parse(state) : undefined
}

/** The visible part of a table, or what is near the caret if its edge is scrolled out of view. */
function boxOfTable(editor: ReturnType<typeof useEditorRef>): DOMRect {
  const [table] = tableAtCaret(editor) ?? []
  const [cell] = editor.api.above({ at: editor.selection?.focus, match: { type: ['td', 'th'] } }) ?? []
  const element = table && editor.api.toDOMNode(table)
  const grid = element?.querySelector('table') ?? element
  const around = cell && editor.api.toDOMNode(cell)
  if (!element || !grid || !around) return new DOMRect()
  const scroller = scrollerOf(element)
  const view = scroller === document.scrollingElement ? undefined : scroller.getBoundingClientRect()
  const room = 48
  const highest = Math.max(view?.top ?? 0, 0) + room
  const lowest = Math.min(view?.bottom ?? window.innerHeight, window.innerHeight) - room
  const [box, inner, outer] = [grid, around, element].map((one) => one.getBoundingClientRect())
  if (!box || !inner || !outer) return new DOMRect()
  const top = box.top < highest ? inner.top : box.top
  const bottom = box.bottom > lowest ? inner.bottom : box.bottom
  const right = Math.min(box.right, outer.right)
  return new DOMRect(box.left, top, right - box.left, bottom - top)
}
