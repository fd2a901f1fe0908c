import './conversation.css'
import { observer } from 'mobx-react-lite'
import { useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import type { ChatMessage } from '../../stores/ai/ChatMessage.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useReducedMotionSnapshot } from '../../ui/useReducedMotionSnapshot.ts'
import { ConversationMinimap, type MinimapEntry } from './ConversationMinimap.tsx'
import { FinishedAnswer } from './FinishedAnswer.tsx'
import { Messages } from './Messages.tsx'
import { findMessage, hasPlaceBetween, middleMessage } from './messagePlaces.ts'
import { useFollowEnd } from './useFollowEnd.ts'

interface ConversationViewProps {
  /** None while it loads. */
  conversation: OpenConversation | undefined
  /** Set if it could not be loaded. */
  onRetry?: () => unknown
  /** Read-only, for shared conversations. */
  shareMode?: boolean
  /** For the floating assistant. */
  compact?: boolean
  dockedHistoryOpen?: boolean
}

const none: readonly ChatMessage[] = []

export const ConversationView = observer(function ConversationView({
  conversation,
  onRetry,
  shareMode = false,
  compact = false,
  dockedHistoryOpen = false,
}: ConversationViewProps) {
  const { t } = useTranslation()
  const messages = conversation?.messages ?? none
  const isMobile = !useMediaQuery(wideScreen)
  const area = useRef<HTMLDivElement>(null)
  const column = useRef<HTMLDivElement>(null)
  const [activeIndex, setActiveIndex] = useState(0)
  const hasMinimap = !isMobile && !compact && !shareMode
  const lastQuestion = messages.findLast(({ role }) => role === 'user')
  const run = conversation?.run
  // A question that is asked again has an answer already.
  const isRepeated = run !== undefined && messages.at(-1)?.role === 'assistant'
  const { isFollowing, reader, release } = useFollowEnd({
    area,
    column,
    conversationKey: conversation?.key,
    // Its id changes when an agent begins.
    asked: isRepeated ? run : lastQuestion?.createdAt.getTime(),
    isOwnQuestion: run !== undefined || lastQuestion?.isUnsent === true,
  })
  const entries = useMemo(() => messages.flatMap(toEntry), [messages])
  const [wanted, setWanted] = useState(Number.NaN)
  const isStill = useReducedMotionSnapshot()

  function jumpTo(index: number) {
    if (!column.current) return
    // Smooth scrolling past messages that are not rendered yet would miss the target.
    const isSmooth = !isStill && !hasPlaceBetween(column.current, activeIndex, index)
    release()
    flushSync(() => setWanted(index))
    findMessage(column.current, index)?.scrollIntoView({
      block: 'center',
      behavior: isSmooth ? 'smooth' : 'instant',
    })
    setActiveIndex(index)
  }

  return (
    <>
      <section
        ref={area}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll the conversation
        tabIndex={0}
        aria-label={t('conversation')}
        className={classes('conversation', isFollowing && 'is-following', compact && 'is-compact')}
        {...reader}
        onScroll={() => {
          reader.onScroll()
          if (!hasMinimap || !area.current || !column.current) return
          setActiveIndex(middleMessage(area.current, column.current))
        }}
      >
        {isMobile && !compact && <div className="conversation-top" />}
        <div ref={column} className="conversation-column">
          {/* The latest words stand above the composer, which visitors don't have. */}
          {!shareMode && <div className="flex-1" />}
          {!compact && messages[0] && <StartTime message={messages[0]} />}
          {!conversation &&
            (onRetry ? (
              <LoadFailure onRetry={onRetry} />
            ) : (
              <LoadingIcon size={28} className="mx-auto my-8" />
            ))}
          <SystemPrompt messages={messages} />
          {conversation && <Messages key={conversation.key} {...{ conversation, shareMode, wanted }} />}
          <div className="conversation-end" />
        </div>
      </section>
      {conversation && !shareMode && <FinishedAnswer key={conversation.key} conversation={conversation} />}
      {hasMinimap && (
        <ConversationMinimap
          messages={entries}
          activeIndex={activeIndex}
          historyOpen={dockedHistoryOpen || isHistoryDialogOpen(t('conversation-history'))}
          onJump={jumpTo}
        />
      )}
    </>
  )
})

const toEntry = ({ role, content }: ChatMessage, markerIndex: number): MinimapEntry[] =>
  role === 'system' ? [] : [{ role, content, markerIndex }]

function isHistoryDialogOpen(title: string): boolean {
  const dialog = RootStore.Get(DialogStore)
  return dialog.isOpen && dialog.title === title
}

const StartTime = ({ message: { createdAt } }: { message: ChatMessage }) => (
  <time className="conversation-start" dateTime={createdAt.toISOString()}>
    {formatDay(createdAt, 'dayAndTime')}
  </time>
)

/** Shows the system prompt, which describes the model's role. */
function SystemPrompt({ messages }: { messages: readonly ChatMessage[] }) {
  const prompt = messages.find(({ role }) => role === 'system')
  return (
    prompt && (
      <p className="conversation-prompt" dir="auto">
        {prompt.content}
      </p>
    )
  )
}
