import './table.css'
import { ElementApi, NodeApi, type Path, PathApi, type SlateEditor } from 'platejs'
import { useEditorRef, useFocused } from 'platejs/react'
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import {
  DropdownMenuCheckboxItem,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { scrollerOf } from '../blocks/blockElements.ts'
import { CaretPanel } from '../surface/CaretPanel.tsx'
import { ColorDropdownMenuItems } from '../toolbar/colors/ColorPicker.tsx'
import { defaultColors } from '../toolbar/colors/colors.ts'
import { EditorIcon } from '../toolbar/EditorIcon.tsx'
import { runCommand } from '../toolbar/editorCommands.ts'
import { moveInGrid } from '../toolbar/moveInGrid.ts'
import { watchEditor } from '../toolbar/selectionState.ts'
import { Toolbar, ToolbarGroup, ToolbarSeparator } from '../toolbar/Toolbar.tsx'
import { ToolbarButton } from '../toolbar/ToolbarButton.tsx'
import { ToolbarMenu } from '../toolbar/ToolbarMenu.tsx'
import { ToolbarMenuGroup } from '../toolbar/ToolbarMenuGroup.tsx'
import { borderSides, bordersOf, setBorders } from './cellBorders.ts'
import {
  type CellSelection,
  cellSelection,
  columnCommands,
  deleteTable,
  mergeCells,
  rowCommands,
  setCellColor,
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
  const isFocused = useFocused()
  const cells = useCellSelection()
  const isRange = cells !== undefined && cells.count > 1
  const [isRangeSettled, setRangeSettled] = useState(false)
  const [hasOpenMenu, setOpenMenu] = useState(false)
  useEffect(() => {
    if (!isRange) return
    const timer = setTimeout(() => setRangeSettled(true), openingDelay)
    return () => {
      clearTimeout(timer)
      setRangeSettled(false)
    }
  }, [isRange])
  const isActive = cells !== undefined && (isFocused || hasOpenMenu)
  const isOpen = isActive && (isRange ? isRangeSettled && cells.canMerge : cells.count !== 1)
  useRoomBelow(isOpen && cells.isBetweenText ? cells.table : undefined)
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

interface SelectedTable extends CellSelection {
  /** Its id. */
  table: string
  isBelowText: boolean
  isBetweenText: boolean
}

/** What is selected of a table. Undefined outside of tables. */
function useCellSelection(): SelectedTable | undefined {
  const editor = useEditorRef()
  const state = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => (tableAtCaret(editor) ? JSON.stringify(selectedTable(editor)) : ''),
  )
  return state ? JSON.parse(state) : undefined
}

function selectedTable(editor: SlateEditor): SelectedTable {
  const [table, path = []] = tableAtCaret(editor) ?? []
  const hasText = (at: Path | undefined) => {
    const [block] = (at && editor.api.node(at)) ?? []
    return ElementApi.isElement(block) && (editor.api.isVoid(block) || NodeApi.string(block).trim() !== '')
  }
  const isBelowText = hasText(PathApi.previous(path))
  const isBetweenText = isBelowText && hasText(PathApi.next(path))
  return { ...cellSelection(editor), table: String(table?.id), isBelowText, isBetweenText }
}

const elementOf = (editor: SlateEditor, id: string) =>
  editor.api.toDOMNode(editor)?.querySelector<HTMLElement>(`[data-block-id="${id}"]`) ?? undefined

/** Moves the text below a table away while the toolbar is there, which would cover it. */
function useRoomBelow(table: string | undefined) {
  const editor = useEditorRef()
  useLayoutEffect(() => {
    const block = table && elementOf(editor, table)
    if (!block) return
    block.dataset.toolbarBelow = ''
    return () => {
      delete block.dataset.toolbarBelow
    }
  }, [editor, table])
}

/** The visible part of a table, or what is near the caret if its edge is scrolled out of view. */
function boxOfTable(editor: ReturnType<typeof useEditorRef>): DOMRect {
  const [table] = tableAtCaret(editor) ?? []
  const [cell] = editor.api.above({ match: { type: ['td', 'th'] } }) ?? []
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

interface CellMenuProps {
  onOpenChange: (isOpen: boolean) => void
}

function CellColorMenu({ onOpenChange }: CellMenuProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const setColor = (color?: string) => runCommand(editor, () => setCellColor(editor, color))
  return (
    <ToolbarMenu
      trigger={
        <ToolbarButton aria-label={t('background-color')} tooltip={t('background-color')}>
          <EditorIcon name="editor-fill" />
        </ToolbarButton>
      }
      className="color-picker"
      onOpenChange={onOpenChange}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the items inside */}
      <div role="presentation" onKeyDown={moveInGrid}>
        <ToolbarMenuGroup label={t('colors')}>
          <ColorDropdownMenuItems color={undefined} colors={defaultColors} updateColor={setColor} />
        </ToolbarMenuGroup>
        <ToolbarMenuGroup>
          <DropdownMenuItem onClick={() => setColor()}>
            <EditorIcon name="clear" />
            {t('clear')}
          </DropdownMenuItem>
        </ToolbarMenuGroup>
      </div>
    </ToolbarMenu>
  )
}

function CellBordersMenu({ onOpenChange }: CellMenuProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const [{ sides, hasLines }, setShown] = useState(() => bordersOf(editor))
  const item = (label: string, isChecked: boolean, change: () => void) => (
    <DropdownMenuCheckboxItem
      key={label}
      checked={isChecked}
      closeOnClick
      onCheckedChange={() => runCommand(editor, change)}
    >
      {t(label)}
    </DropdownMenuCheckboxItem>
  )
  const hasAll = sides.length === borderSides.length
  return (
    <ToolbarMenu
      trigger={
        <ToolbarButton aria-label={t('cell-borders')} tooltip={t('cell-borders')}>
          <EditorIcon name="table" />
        </ToolbarButton>
      }
      side="right"
      className="min-w-55"
      onOpenChange={(isOpen) => {
        if (isOpen) setShown(bordersOf(editor))
        onOpenChange(isOpen)
      }}
    >
      {borderSides.map((side) =>
        item(`border-${side}`, sides.includes(side), () => setBorders(editor, [side], !sides.includes(side))),
      )}
      <DropdownMenuSeparator />
      {item('border-none', !hasLines, () => setBorders(editor, borderSides, !hasLines, true))}
      {item('border-outer', hasAll, () => setBorders(editor, borderSides, !hasAll))}
    </ToolbarMenu>
  )
}
