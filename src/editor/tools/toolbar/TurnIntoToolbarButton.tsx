import { useEditorRef } from 'platejs/react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { DropdownMenuRadioItem } from '../../../ui/controls/menus/DropdownMenu.tsx'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import { useSelectionState } from '../../surface/selectionState.ts'
import { setBlockType, type TextKind } from '../../writing/blocks/setBlockType.ts'
import { runCommand } from './editorCommands.ts'
import { ToolbarButton } from './ToolbarButton.tsx'
import { ToolbarMenu } from './ToolbarMenu.tsx'
import { ToolbarMenuGroup } from './ToolbarMenuGroup.tsx'

interface TurnIntoItem {
  icon: EditorIconName
  /** A translation key. */
  label: string
  value: TextKind
}

export const turnIntoItems: readonly [TurnIntoItem, ...TurnIntoItem[]] = [
  { icon: 'text', label: 'text-block', value: 'p' },
  { icon: 'heading-1', label: 'heading-1', value: 'h1' },
  { icon: 'heading-2', label: 'heading-2', value: 'h2' },
  { icon: 'heading-3', label: 'heading-3', value: 'h3' },
  { icon: 'heading-4', label: 'heading-4', value: 'h4' },
  { icon: 'heading-5', label: 'heading-5', value: 'h5' },
  { icon: 'heading-6', label: 'heading-6', value: 'h6' },
  { icon: 'editor-list-bullet', label: 'bulleted-list', value: 'disc' },
  { icon: 'editor-list-number', label: 'numbered-list', value: 'decimal' },
  { icon: 'todo', label: 'todo-list', value: 'todo' },
  { icon: 'chevron-right', label: 'toggle-list', value: 'toggle' },
  { icon: 'code-block', label: 'code-block', value: 'code_block' },
  { icon: 'code', label: 'code-drawing', value: 'code_drawing' },
  { icon: 'quote', label: 'quote', value: 'blockquote' },
  { icon: 'columns', label: 'three-columns', value: 'action_three_columns' },
]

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
  const shown = turnIntoItems.find(({ value }) => value === kind) ?? turnIntoItems[0]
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
