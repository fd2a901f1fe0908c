import { useEditorRef } from 'platejs/react'
import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import {
  DropdownMenuCheckboxItem,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { ColorDropdownMenuItems } from '../../tools/toolbar/colors/ColorPicker.tsx'
import { defaultColors } from '../../tools/toolbar/colors/colors.ts'
import { runCommand } from '../../tools/toolbar/editorCommands.ts'
import { moveInGrid } from '../../tools/toolbar/moveInGrid.ts'
import { ToolbarIconMenu } from '../../tools/toolbar/ToolbarIconMenu.tsx'
import { ToolbarMenuGroup } from '../../tools/toolbar/ToolbarMenuGroup.tsx'
import { borderSides, bordersOf, setBorders } from './cellBorders.ts'
import { setCellColor } from './tableCommands.ts'

interface CellMenuProps {
  onOpenChange: (isOpen: boolean) => void
}

/** The background of the selected cells. */
export function CellColorMenu({ onOpenChange }: CellMenuProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const setColor = (color?: string) => runCommand(editor, () => setCellColor(editor, color))
  return (
    <ToolbarIconMenu
      label={t('background-color')}
      icon="editor-fill"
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
    </ToolbarIconMenu>
  )
}

/** The lines around the selected cells. */
export function CellBordersMenu({ onOpenChange }: CellMenuProps) {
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
    <ToolbarIconMenu
      label={t('cell-borders')}
      icon="table"
      side="inline-end"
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
    </ToolbarIconMenu>
  )
}
