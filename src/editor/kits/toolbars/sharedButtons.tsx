import { useEditorRef } from 'platejs/react'
import { use } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { useSelectionState } from '../../surface/selectionState.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import {
  type EditorCommand,
  inlineEquation,
  link,
  listCommands,
  markCommands,
  runCommand,
  type ToolbarMark,
} from '../../tools/toolbar/editorCommands.ts'
import { ToolbarButton, type ToolbarButtonProps } from '../../tools/toolbar/ToolbarButton.tsx'
import { askAi } from '../../writing/askAi.ts'
import { showAiWriteSuggestions } from '../../writing/showAiWriteSuggestions.ts'

interface CommandButtonProps extends ToolbarButtonProps {
  command: EditorCommand
}

/** The button of a command. */
function CommandButton({ command, tooltip, ...rest }: CommandButtonProps) {
  const { label, icon, isPressed, isDisabled, run } = command
  const { t } = useTranslation()
  const editor = useEditorRef()
  const pressed = useSelectionState((state) => isPressed?.(state))
  const disabled = useSelectionState((state) => isDisabled?.(state) ?? false)
  return (
    <ToolbarButton
      aria-label={t(label)}
      tooltip={tooltip ?? t(label)}
      pressed={pressed}
      disabled={disabled}
      onClick={() => runCommand(editor, run)}
      {...rest}
    >
      <EditorIcon name={icon} />
    </ToolbarButton>
  )
}

type SharedButtonProps = Omit<CommandButtonProps, 'command'>

export const MarkToolbarButton = ({ nodeType, ...rest }: SharedButtonProps & { nodeType: ToolbarMark }) => (
  <CommandButton command={markCommands[nodeType]} {...rest} />
)

export const BulletedListToolbarButton = (props: SharedButtonProps) => (
  <CommandButton command={listCommands.bulleted} {...props} />
)

export const NumberedListToolbarButton = (props: SharedButtonProps) => (
  <CommandButton command={listCommands.numbered} {...props} />
)

export const TodoListToolbarButton = (props: SharedButtonProps) => (
  <CommandButton command={listCommands.todo} {...props} />
)

export const InlineEquationToolbarButton = (props: SharedButtonProps) => (
  <CommandButton command={inlineEquation} {...props} />
)

export const LinkToolbarButton = (props: SharedButtonProps) => <CommandButton command={link} {...props} />

/** Opens the AI for the selection, or with Shift the panel in which it writes. Nothing for people without one. */
export function AIToolbarButton({ children, ...rest }: ToolbarButtonProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  if (!use(EditorHostContext)?.hasAi) return null
  return (
    <ToolbarButton
      aria-label={t('ai-commands')}
      tooltip={t('ai-commands')}
      onClick={({ shiftKey }) => runCommand(editor, shiftKey ? showAiWriteSuggestions : askAi)}
      {...rest}
    >
      <EditorIcon name="ai-flat" />
      {children}
    </ToolbarButton>
  )
}
