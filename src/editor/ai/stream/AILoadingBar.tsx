import { useEditorRef, usePluginOption } from 'platejs/react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { showFailure } from '../../review/useThreadCall.ts'
import { isBusy } from '../chat/AiChat.ts'
import { AiChatPlugin } from '../chat/AiChatPlugin.ts'
import { hideAi } from '../chat/openAi.ts'
import { writeOn } from '../chat/writeOn.ts'
import { acceptAiComments } from '../comments/aiComments.ts'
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
  if (isAnswering && (mode === 'insert' || toolName === 'edit' || toolName === 'comment')) {
    return (
      <Bar key="busy">
        <span role="status" tabIndex={-1} className="ai-progress">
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
  const accept = () => {
    acceptAiComments(editor).catch(showFailure)
    hideAi(editor)
  }
  return (
    <Bar key="comments">
      <AnswerLimits />
      <Button size="sm" variant="primary" data-ai-decision onClick={accept}>
        {t('accept')}
      </Button>
      <Button size="sm" onClick={() => hideAi(editor)}>
        {t('reject')}
      </Button>
    </Bar>
  )
}

/** At the lower edge of what is visible of the editor. */
function Bar({ children }: { children: React.ReactNode }) {
  const editor = useEditorRef()
  const bar = useRef<HTMLDivElement>(null)
  useEffect(() => takeFocus(bar.current), [])
  return (
    <div className="ai-bar-place" contentEditable={false}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the key events bubble up from what has the focus */}
      <div ref={bar} className="ai-bar" data-ai-tools onKeyDown={(event) => writeOn(editor, event)}>
        {children}
      </div>
    </div>
  )
}

/** Escape stops an answer wherever the focus is, also in the text or in a field. It does nothing else then. */
function useStopKey(isAnswering: boolean, stop: () => void) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || isForInputMethod(event)) return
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
