import { useEditorRef, usePluginOption } from 'platejs/react'
import { type KeyboardEvent as KeyPress, useEffect, useEffectEvent, useRef } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { isBusy } from '../chat/AiChat.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { hideAi } from '../chat/openAi.ts'
import { wishOf } from '../chat/wish.ts'
import { acceptAiComments, rejectAiComments } from '../comments/aiComments.ts'
import { AnswerLimits } from '../menu/AnswerLimits.tsx'
import { takeFocus } from '../menu/takeFocus.ts'
import { useHasResult } from '../menu/useHasResult.ts'

/** Tells how far an answer is that goes into the note, with a button to stop it, and asks what to do with comments. */
export function AILoadingBar() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const chat = usePluginOption(AiChatPlugin, 'chat')
  const mode = usePluginOption(AiChatPlugin, 'mode')
  const toolName = usePluginOption(AiChatPlugin, 'toolName')
  const hasResult = useHasResult()
  const isAnswering = isBusy(chat)
  useStopKey(isAnswering, chat.stop)
  /** A space at the beginning of a line opened this field. People who type on have meant the line for the note. */
  const takeBack = (event: KeyPress) => {
    const words = editor.getOption(AiChatPlugin, 'isOpenedBySpace') && wishOf(editor)
    const isTyped = event.key.length === 1 && !event.ctrlKey && !event.metaKey
    if (!words || !isTyped || isForInputMethod(event.nativeEvent)) return
    event.preventDefault()
    hideAi(editor)
    editor.tf.insertText(words)
    editor.tf.insertBreak()
    editor.tf.insertText(event.key)
  }
  if (isAnswering && (mode === 'insert' || toolName === 'edit' || toolName === 'comment')) {
    return (
      <Bar key="busy">
        <span role="status" tabIndex={-1} className="ai-progress" onKeyDown={takeBack}>
          <LoadingIcon size={16} />
          {t(chat.status === 'submitted' ? 'thinking' : 'writing')}
        </span>
        <Button size="sm" data-ai-decision onClick={chat.stop}>
          {t('stop')}
          <kbd>Esc</kbd>
        </Button>
      </Bar>
    )
  }
  if (toolName !== 'comment' || chat.status !== 'ready' || !hasResult) return null
  const decide = (apply: typeof acceptAiComments) => () => {
    apply(editor)
    hideAi(editor)
  }
  return (
    <Bar key="comments">
      <AnswerLimits />
      <Button size="sm" variant="primary" data-ai-decision onClick={decide(acceptAiComments)}>
        {t('accept')}
      </Button>
      <Button size="sm" onClick={decide(rejectAiComments)}>
        {t('reject')}
      </Button>
    </Bar>
  )
}

/** At the lower edge of what is visible of the editor. */
function Bar({ children }: { children: React.ReactNode }) {
  const bar = useRef<HTMLDivElement>(null)
  useEffect(() => takeFocus(bar.current), [])
  return (
    <div className="ai-bar-place" contentEditable={false}>
      <div ref={bar} className="ai-bar" data-ai-tools>
        {children}
      </div>
    </div>
  )
}

/** Escape stops an answer wherever the focus is, also in the text or in a field. It does nothing else then. */
function useStopKey(isAnswering: boolean, stop: () => void) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape') return
    event.preventDefault()
    event.stopImmediatePropagation()
    stop()
  })
  useEffect(() => {
    if (!isAnswering) return
    const listener = (event: KeyboardEvent) => handle(event)
    window.addEventListener('keydown', listener, { capture: true })
    return () => window.removeEventListener('keydown', listener, { capture: true })
  }, [isAnswering])
}
