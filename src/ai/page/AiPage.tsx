import './page.css'
import { observer } from 'mobx-react-lite'
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { MobileFluidSheet } from '../../ui/overlays/sheet/MobileFluidSheet.tsx'
import { AiComposer } from '../composer/AiComposer.tsx'
import { ConversationView } from '../conversation/ConversationView.tsx'
import { useLatestMessages } from '../conversation/useLatestMessages.ts'
import { ConversationHistory } from '../history/ConversationHistory.tsx'
import { AiWelcome } from './AiWelcome.tsx'
import { useMobileDock } from './useMobileDock.ts'

/** The page width from which the history fits beside the conversation, in pixels. */
const roomForHistory = 1200

/** The assistant's own page. */
export const AiPage = observer(function AiPage() {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const page = useRef<HTMLDivElement>(null)
  const isDesktop = useMediaQuery(wideScreen)
  const isWide = useIsWide(page)
  const [isHistoryOpen, setHistoryOpen] = useState(false)
  // Closes the history if the window becomes too narrow. Widening the window doesn't reopen it.
  if (isDesktop && !isWide && isHistoryOpen) setHistoryOpen(false)
  // Keeps it mounted until the closing animation has ended.
  const [isHistoryMounted, setHistoryMounted] = useState(false)
  if (isHistoryOpen && !isHistoryMounted) setHistoryMounted(true)

  useEffect(() => {
    void store.loadChatModels()
    // Loading it may have failed before.
    if (store.isChatting && !store.conversation) void store.openConversation(store.currentConversationId)
  }, [store])

  useLatestMessages(store)

  function openHistory() {
    if (!isDesktop || isWide) setHistoryOpen(true)
    else DialogStore.show({ title: t('conversation-history'), content: <ConversationHistory /> })
  }
  const dock = useMobileDock(!isDesktop)
  const composer = useSlide(store.isChatting)
  const isDocked = !isDesktop && dock.dock !== null

  return (
    <div
      ref={page}
      className="ai-page"
      data-ai-workspace
      data-chatting={store.isChatting || undefined}
      data-docked={isDocked || undefined}
    >
      <div className="ai-page-column">
        {store.isChatting ? (
          <div className="ai-page-conversation">
            <ConversationView
              conversation={store.conversation}
              onRetry={store.hasLoadFailed ? () => store.readAgain() : undefined}
              dockedHistoryOpen={isWide && isHistoryOpen}
            />
          </div>
        ) : (
          <AiWelcome />
        )}
        {isDocked ? (
          createPortal(
            <AiComposer
              floatingPanel
              withoutOutline
              floatingAttachmentContainer={dock.attachments}
              onOpenHistory={openHistory}
            />,
            dock.dock ?? document.body,
          )
        ) : (
          <div ref={composer} className="ai-page-composer">
            <AiComposer onOpenHistory={openHistory} />
          </div>
        )}
      </div>
      {isDesktop ? (
        <aside
          className="ai-history-panel"
          aria-label={t('conversation-history')}
          inert={!isHistoryOpen}
          onTransitionEnd={({ target, currentTarget }) =>
            target === currentTarget && setHistoryMounted(isHistoryOpen)
          }
        >
          {isHistoryMounted && (
            <div className="ai-history-card">
              <header>
                <Icon icon="tabler:history" width={18} />
                <h2>{t('conversation-history')}</h2>
                <IconButton tooltip="close" icon="tabler:x" size={16} onClick={() => setHistoryOpen(false)} />
              </header>
              <ConversationHistory presentation="panel" />
            </div>
          )}
        </aside>
      ) : (
        <MobileFluidSheet
          isOpen={isHistoryOpen}
          onOpenChange={setHistoryOpen}
          ariaLabel={t('conversation-history')}
          compactMaxRatio={0.78}
        >
          <div className="ai-history-sheet">
            <ConversationHistory presentation="panel" onSelect={() => setHistoryOpen(false)} />
          </div>
        </MobileFluidSheet>
      )}
    </div>
  )
})

/** Animates the composer between its positions below the welcome and at the bottom of the page. */
function useSlide(isChatting: boolean) {
  const box = useRef<HTMLDivElement>(null)
  const last = useRef({ isChatting, top: 0 })
  useLayoutEffect(() => {
    const top = box.current?.getBoundingClientRect().top ?? 0
    if (last.current.isChatting !== isChatting && last.current.top && !prefersReducedMotion()) {
      const from = { translate: `0 ${last.current.top - top}px` }
      box.current?.animate([from, { translate: '0 0' }], { duration: 300, easing: 'ease-in-out' })
    }
    last.current = { isChatting, top }
  })
  return box
}

function useIsWide(page: RefObject<HTMLElement | null>): boolean {
  const [isWide, setWide] = useState(false)
  useEffect(() => {
    if (!page.current) return
    const watch = new ResizeObserver(([entry]) => setWide((entry?.contentRect.width ?? 0) >= roomForHistory))
    watch.observe(page.current)
    return () => watch.disconnect()
  }, [page])
  return isWide
}
