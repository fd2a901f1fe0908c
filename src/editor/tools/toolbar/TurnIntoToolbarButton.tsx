import { useEditorRef } from 'platejs/react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { DropdownMenuRadioItem } from '../../../ui/controls/menus/DropdownMenu.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { useSelectionState } from '../../surface/selectionState.ts'
import { blockKinds, blockTable } from '../../writing/blocks/blockTable.ts'
import { setBlockType } from '../../writing/blocks/setBlockType.ts'
import { runCommand } from './editorCommands.ts'
import { ToolbarButton } from './ToolbarButton.tsx'
import { ToolbarMenu } from './ToolbarMenu.tsx'
import { ToolbarMenuGroup } from './ToolbarMenuGroup.tsx'

const turnIntoItems = blockKinds.flatMap((value) => {
  const { icon, label, turnInto } = blockTable[value]
  return turnInto ? [{ value, icon: turnInto.icon ?? icon, label: turnInto.label ?? label }] : []
})

interface TurnIntoToolbarButtonProps {
  /** Shows the icon of the current kind in place of its name. */
  compact?: boolean
  buttonClassName?: string
}

/** Shows the kind of the selected blocks, and turns them into another one. */
export function TurnIntoToolbarButton({ compact = false, buttonClassName }: TurnIntoToolbarButtonProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const kind = useSelectionState((state) => state.kind)
  const isDisabled = useSelectionState((state) => state.isInTable)
  const shown = turnIntoItems.find(({ value }) => value === kind) ?? blockTable.p
  return (
    <ToolbarMenu
      trigger={
        <ToolbarButton
          aria-label={`${t('turn-into')}: ${t(shown.label)}`}
          tooltip={t('turn-into')}
          isDropdown={!compact}
          disabled={isDisabled}
          className={buttonClassName ?? (compact ? undefined : 'toolbar-kind')}
        >
          {compact ? <EditorIcon name={shown.icon} /> : <span>{t(shown.label)}</span>}
        </ToolbarButton>
      }
      className="min-w-45"
    >
      <ToolbarMenuGroup
        label={t('turn-into')}
        value={kind}
        onValueChange={(value) => {
          const item = turnIntoItems.find((item) => item.value === value)
          if (item) runCommand(editor, () => setBlockType(editor, item.value))
        }}
      >
        {turnIntoItems.map(({ icon, label, value }) => (
          <DropdownMenuRadioItem key={value} value={value} closeOnClick>
            <EditorIcon name={icon} />
            {t(label)}
          </DropdownMenuRadioItem>
        ))}
      </ToolbarMenuGroup>
    </ToolbarMenu>
  )
}
