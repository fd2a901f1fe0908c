import { observer } from 'mobx-react-lite'
import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { AiComposer } from '../../ai/composer/AiComposer.tsx'
import { ConversationView } from '../../ai/conversation/ConversationView.tsx'
import { useLatestMessages } from '../../ai/conversation/useLatestMessages.ts'
import { ConversationHistory } from '../../ai/history/ConversationHistory.tsx'
import { ModelPicker } from '../../ai/models/ModelPicker.tsx'
import type { MascotAnimation } from '../../mascot/playback/mascotAnimations.ts'
import { QuenzoGuideMascot } from '../../mascot/QuenzoGuideMascot.tsx'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { OverlayDepth } from '../../ui/controls/back/useOverlayBack.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { focusEnd } from '../../ui/controls/fields/focusEnd.ts'
import { isFocusLost } from './isFocusLost.ts'
import { useAssistantTexts } from './useAssistantTexts.ts'

interface AssistantPanelProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** The animation of the mascot in the header while no answer is running. */
  animation: MascotAnimation
  onDragStart: (press: PointerEvent) => void
}

const aside = { nx: 0.72, ny: -0.7 }

/** Shows the open conversation with the assistant beside any page. */
export const AssistantPanel = observer(function AssistantPanel({
  isOpen,
  onOpenChange,
  animation,
  onDragStart,
}: AssistantPanelProps) {
  const { t } = useTranslation()
  const texts = useAssistantTexts()
  const store = RootStore.Get(AiStore)
  const composer = useRef<HTMLDivElement>(null)
  const [attachments, setAttachments] = useState<HTMLElement | null>(null)
  const { isChatting, conversation } = store
  const hasConversation = isChatting || (conversation?.messages.length ?? 0) > 0

  useEffect(() => {
    if (!isOpen) return
    // Loading it may have failed before.
    if (store.isChatting && !store.conversation) void store.openConversation(store.currentConversationId)
    // The pressed mascot is hidden now, so the focus is lost.
    if (isFocusLost()) focusEnd(composer.current?.querySelector('textarea') ?? null)
  }, [store, isOpen])

  useLatestMessages(store, isOpen)

  if (!isOpen) return null
  const answering = store.currentMessageResult.hasWords ? 'answering' : 'thinking'
  return (
    <OverlayDepth>
      <div
        className="assistant-header"
        data-assistant-drag-handle
        onPointerDown={(event) => {
          const isControl = event.target instanceof Element && event.target.closest('button, [role=menuitem]')
          if (!isControl) onDragStart(event)
        }}
      >
        <div className="assistant-title-mascot mascot-box">
          <QuenzoGuideMascot
            animation={animation === 'idle' && store.isAnswering ? answering : animation}
            fixedLook={aside}
          />
        </div>
        <ModelPicker variant="panel" portalContainer={document.body} />
        <div className="flex-1" />
        <IconButton
          tooltip="conversation-history"
          icon="tabler:history"
          containerSize={32}
          onClick={() =>
            DialogStore.show({ title: t('conversation-history'), content: <ConversationHistory /> })
          }
        />
        <IconButton
          tooltip="close"
          aria-label={texts.close}
          icon="tabler:x"
          containerSize={32}
          onClick={() => onOpenChange(false)}
        />
      </div>
      <div className="assistant-chat">
        {hasConversation ? (
          <ConversationView
            conversation={conversation}
            onRetry={store.hasLoadFailed ? () => store.readAgain() : undefined}
            compact
          />
        ) : (
          <div className="assistant-start" dir="ltr">
            <h2>{texts.start}</h2>
            <p>{texts.startHint}</p>
          </div>
        )}
      </div>
      <div ref={setAttachments} className="assistant-attachments" />
      <div ref={composer} className="assistant-composer">
        <AiComposer compact floatingPanel withoutOutline floatingAttachmentContainer={attachments} />
      </div>
    </OverlayDepth>
  )
})
