import { observer } from 'mobx-react-lite'
import { useEditorRef, usePluginOption } from 'platejs/react'
import { type KeyboardEvent, use, useEffect, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { AiStore } from '../../../stores/ai/AiStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Command, CommandInput } from '../../../ui/controls/command/Command.tsx'
import { CommandItem, CommandList } from '../../../ui/controls/command/CommandList.tsx'
import { selectedIds } from '../../surface/blockSelection.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import type { AiAction } from '../actions/AiAction.ts'
import { aiMenuGroups } from '../actions/aiMenuGroups.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { typeWish } from '../chat/openAi.ts'
import { submitAiCommand } from '../chat/submitAiCommand.ts'
import { changeWish, wishOf, wordsForNote } from '../chat/wish.ts'
import { AnswerLimits } from './AnswerLimits.tsx'
import { findsCommand } from './findsCommand.ts'
import type { ImageState } from './menuState.ts'

interface AIMenuItemsProps {
  /** Whether there is an answer to decide on. */
  isReview: boolean
  onDismiss: () => void
  setImageActionState: (state: ImageState) => void
}

/** The commands for the selection with a field for any other, or what can be done with an answer. */
export const AIMenuItems = observer(function AIMenuItems({
  isReview,
  onDismiss,
  ...props
}: AIMenuItemsProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const mode = usePluginOption(AiChatPlugin, 'mode')
  const { brokenOff } = usePluginOption(AiChatPlugin, 'chat')
  const input = wishOf(editor)
  const [run, isRunning] = useAction(props.setImageActionState)
  const ai = RootStore.Get(AiStore)
  const canInsertImages = use(EditorHostContext)?.insertGeneratedImage !== undefined
  useEffect(() => void ai.loadChatModels(), [ai])

  if (isReview) {
    const group = aiMenuGroups[mode === 'chat' ? 'selectionSuggestion' : 'cursorSuggestion'].filter(
      // It would put half an answer in the place of the selected words.
      ({ value }) => !(value === 'accept' && mode === 'chat' && brokenOff === 'cut off'),
    )
    return (
      <>
        <AnswerLimits />
        <div className="ai-decisions">
          {group.map((action) => (
            <Button
              key={action.value}
              variant={action.value === 'accept' ? 'primary' : 'secondary'}
              data-ai-decision={action.value === 'accept' || undefined}
              disabled={isRunning}
              startContent={<EditorIcon name={action.icon} />}
              onClick={() => run(action)}
            >
              {t(action.labelKey)}
            </Button>
          ))}
        </div>
      </>
    )
  }

  const isSelecting = editor.api.isExpanded() || selectedIds(editor).size > 0
  const actions = aiMenuGroups[isSelecting ? 'selectionCommand' : 'cursorCommand'].filter(
    ({ requiresImageGeneration }) =>
      !requiresImageGeneration || (ai.aiMediaFeatures.imageGeneration && canInsertImages),
  )
  const submit = (event: KeyboardEvent) => {
    // A highlighted command has handled the key already.
    if (event.key !== 'Enter' || event.shiftKey || event.defaultPrevented) return
    if (isForInputMethod(event.nativeEvent) || !input.trim()) return
    event.preventDefault()
    void submitAiCommand(editor, input.trim())
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the key events bubble up from the field
    <div onKeyDown={submit}>
      <Command>
        <CommandInput
          onFocus={({ currentTarget }) => {
            if (!editor.getOption(AiChatPlugin, 'isEntered')) return
            editor.setOption(AiChatPlugin, 'isEntered', false)
            const enter = { key: 'Enter', bubbles: true, cancelable: true }
            currentTarget.dispatchEvent(new window.KeyboardEvent('keydown', enter))
          }}
          value={input}
          onValueChange={(wish) => typeWish(editor, wish)}
          aria-label={t('ai-editor-ask-anything')}
          placeholder={t('ai-editor-ask-anything')}
          onKeyDown={(event) => {
            if (event.key !== 'Backspace' || input || event.repeat) return
            event.preventDefault()
            onDismiss()
          }}
        />
        <CommandList className="ai-commands">
          {actions.map((action) => (
            <CommandItem
              key={action.value}
              value={action.value}
              keywords={[t(action.labelKey)]}
              disabled={isRunning}
              isAlwaysShown={action.requiresImageGeneration}
              onSelect={() => run(action)}
            >
              <EditorIcon name={action.icon} />
              {t(action.labelKey)}
            </CommandItem>
          ))}
        </CommandList>
      </Command>
    </div>
  )
})

/** Runs a command, and returns whether one is running. None can be chosen meanwhile. */
function useAction(setImageActionState: AIMenuItemsProps['setImageActionState']) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const bridge = use(EditorHostContext)
  const [isRunning, setRunning] = useState(false)

  async function run({ onSelect, requiresImageGeneration, value, labelKey }: AiAction) {
    const wish = wishOf(editor)
    // What was typed to find the command is no wish. Behind a space, it may have been a chord, and can still return to the note.
    const input = findsCommand(wish, [value, t(labelKey)]) ? '' : wish
    if (!input && !wordsForNote(editor)) changeWish(editor, '')
    if (requiresImageGeneration) setImageActionState({ status: 'generating' })
    setRunning(true)
    try {
      await onSelect({ aiEditor: editor.getOption(AiChatPlugin, 'aiEditor'), editor, input, bridge })
      if (requiresImageGeneration) setImageActionState({ status: 'idle' })
    } catch (error) {
      const message = (error instanceof Error && error.message) || t('image-generation-failed')
      const isMenuShown = editor.api.toDOMNode(editor) && editor.getOption(AiChatPlugin, 'open')
      if (isMenuShown) return setImageActionState({ status: 'error', message })
      // The editor was closed meanwhile, or its note sent, and the menu with it.
      setImageActionState({ status: 'idle' })
      RootStore.Get(ToastPlugin).error(message)
    } finally {
      setRunning(false)
    }
  }
  return [run, isRunning] as const
}
