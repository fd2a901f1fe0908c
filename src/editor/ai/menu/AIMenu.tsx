import './menu.css'
import { useEditorRef, usePluginOption } from 'platejs/react'
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { useOverlayBack } from '../../../ui/controls/back/useOverlayBack.tsx'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Popover, PopoverContent } from '../../../ui/controls/floating/Popover.tsx'
import { findPortalContainer } from '../../../ui/controls/floating/portalContainer.ts'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { isFormField } from '../../surface/keyboard/isFormField.ts'
import { aiMenuActions } from '../actions/aiMenuActions.ts'
import { answerText, isBusy } from '../chat/AiChat.ts'
import { AiChatPlugin, isShownInMenu } from '../chat/AiChatPlugin.ts'
import { dismissAi, hideAi, leaveAi } from '../chat/openAi.ts'
import { reloadAi } from '../chat/reloadAi.ts'
import { wishOf } from '../chat/wish.ts'
import { writeOn } from '../chat/writeOn.ts'
import { AIMenuItems } from './AIMenuItems.tsx'
import {
  AiIllustrationError,
  AiIllustrationGenerating,
  AiNoChangesNotice,
  AiRequestErrorNotice,
} from './AiPanels.tsx'
import { AiResultPreview } from './AiResultPreview.tsx'
import { AnswerLimits } from './AnswerLimits.tsx'
import { useAiResultAnchor } from './aiResultDock.ts'
import { findAnchor } from './findAnchor.ts'
import { findsCommand } from './findsCommand.ts'
import { type ImageState, isResult, type MenuView, menuView } from './menuState.ts'
import { takeFocus } from './takeFocus.ts'
import { useHasResult } from './useHasResult.ts'
import { useIsLastEditor } from './useIsLastEditor.ts'

/** The AI's commands, the progress of one that runs, and what can be done with its result. */
export function AIMenu() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isOpen = usePluginOption(AiChatPlugin, 'open')
  const chat = usePluginOption(AiChatPlugin, 'chat')
  const mode = usePluginOption(AiChatPlugin, 'mode')
  const toolName = usePluginOption(AiChatPlugin, 'toolName')
  const [image, setImage] = useState<ImageState>({ status: 'idle' })
  const [anchor, setAnchor] = useState<HTMLElement>()
  const hasResult = useHasResult()
  const view = menuView({ chat, mode, toolName, image, hasResult })
  const isShown = useIsLastEditor() && isOpen && anchor !== undefined

  const begin = useEffectEvent(() => setAnchor(findAnchor(editor)))
  const end = useEffectEvent(() => {
    setAnchor(undefined)
    setImage({ status: 'idle' })
  })
  useLayoutEffect(() => (isOpen ? begin() : end()), [isOpen])

  const close = () => dismissAi(editor)
  const leave = () => {
    const wish = wishOf(editor)
    // Nobody comes back to letters that were typed to find a command.
    if (Object.values(aiMenuActions).some(({ value, labelKey }) => findsCommand(wish, [value, t(labelKey)])))
      close()
    else leaveAi(editor)
  }
  const hadResult = useRef(false)
  const followDecisions = useEffectEvent(() => {
    const isComment = toolName === 'comment'
    // Somebody has decided on each change on its card, or answered each comment, and may be writing there.
    if (view === 'no changes' && hadResult.current) hideAi(editor, { focus: !isComment })
    const isCommenting = isComment && view === 'nothing'
    hadResult.current = view === 'review' || (isCommenting && (hasResult || hadResult.current))
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the view or the result changes
  useLayoutEffect(() => followDecisions(), [view, hasResult])
  const retry = () => void reloadAi(editor)
  const text = isShownInMenu({ mode, toolName }) ? answerText(chat) : ''
  const content = (
    <>
      {text && <AiResultPreview content={text} isGrowing={isBusy(chat)} />}
      {view === 'drawing' && <AiIllustrationGenerating />}
      {image.status === 'error' && <AiIllustrationError message={image.message} onDismiss={close} />}
      {view === 'failed' && chat.error && (
        <>
          <AnswerLimits />
          <AiRequestErrorNotice error={chat.error} onDismiss={close} onRetry={retry} />
        </>
      )}
      {view === 'thinking' && <Thinking isAgain={chat.messages.length > 1} onStop={chat.stop} />}
      {view === 'no changes' && <AiNoChangesNotice onDismiss={close} onRetry={retry} />}
      {(view === 'commands' || view === 'review') && (
        <AIMenuItems isReview={view === 'review'} onDismiss={close} setImageActionState={setImage} />
      )}
    </>
  )
  if (isShown && isResult(view)) {
    return (
      <ResultToolbar key={view} view={view} onDismiss={close}>
        {content}
      </ResultToolbar>
    )
  }
  return (
    <Popover
      open={isShown && (view === 'commands' || view === 'thinking')}
      onOpenChange={(next, details) => {
        // A press elsewhere, such as on the send button, would lose an answer on its way. The back button has no details.
        if (next || (view === 'thinking' && details)) return
        // Words that return to the note would move the button away before the click. `settleAi` closes the menu then.
        if (isOnSendButton(details?.event)) return
        if (!details || details.reason === 'escape-key') close()
        else leave()
      }}
    >
      <PopoverContent
        anchor={anchor}
        side="bottom"
        collisionPadding={12}
        className="ai-panel"
        data-ai-tools
        aria-label={t('ai-commands')}
        finalFocus={false}
      >
        {content}
      </PopoverContent>
    </Popover>
  )
}

/** Whether a press, or the focus on its way, is on a button that sends the note. */
function isOnSendButton(event?: Event): boolean {
  const target = event instanceof FocusEvent ? event.relatedTarget : event?.target
  return target instanceof Element && target.closest('[data-editor-send-button]') !== null
}

function Thinking({ isAgain, onStop }: { isAgain: boolean; onStop: () => void }) {
  const { t } = useTranslation()
  return (
    <div ref={takeFocus} className="ai-thinking">
      <span role="status" tabIndex={-1} className="ai-progress">
        <LoadingIcon size={16} />
        {t(isAgain ? 'ai-editor-editing' : 'thinking')}
      </span>
      <Button size="sm" data-ai-decision onClick={onStop}>
        {t('stop')}
      </Button>
    </div>
  )
}

interface ResultToolbarProps {
  view: MenuView
  onDismiss: () => void
  children: ReactNode
}

/** A result to decide on, at the end of what is visible of the editor, where it does not cover the text. */
function ResultToolbar({ view, onDismiss, children }: ResultToolbarProps) {
  const { t } = useTranslation()
  const panel = useRef<HTMLDivElement>(null)
  const editor = useEditorRef()
  // Not its anchor, which the answer may have replaced.
  const dock = useAiResultAnchor(editor.api.toDOMNode(editor) ?? null, true, panel)
  const isDrawing = view === 'drawing'
  const isForThis = useOverlayBack(!isDrawing, onDismiss)
  useEffect(() => takeFocus(panel.current), [])
  useEscape(
    () => isDrawing || isForThis(),
    () => isDrawing || onDismiss(),
  )
  return createPortal(
    <div className="ai-result-place overlay-floating" style={dock}>
      <div
        ref={panel}
        role="dialog"
        aria-label={t('ai-editor-answer')}
        className="popover ai-panel"
        data-ai-result-toolbar={view}
        data-ai-tools
        onKeyDown={(event) => writeOn(editor, event)}
      >
        {children}
      </div>
    </div>,
    findPortalContainer() ?? document.body,
  )
}

/** Escape outside of the text and of fields, which have their own use for it, and of menus and dialogs that were opened since. */
function useEscape(isForThis: () => boolean, onPress: () => void) {
  const handle = useEffectEvent((event: KeyboardEvent) => {
    const { target, key } = event
    const isInText = target instanceof HTMLElement && (isFormField(target) || target.isContentEditable)
    if (key !== 'Escape' || isInText || !isForThis()) return
    event.preventDefault()
    event.stopImmediatePropagation()
    onPress()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handle(event)
    window.addEventListener('keydown', listener, { capture: true })
    return () => window.removeEventListener('keydown', listener, { capture: true })
  }, [])
}
