import './conversation.css'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { ChatMessage } from '../../stores/ai/ChatMessage.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { useReducedMotionSnapshot } from '../../ui/useReducedMotionSnapshot.ts'
import { ReasoningBlock } from '../answer/ReasoningBlock.tsx'
import { ToolCallList } from '../answer/ToolCallList.tsx'
import { stripMarkdownPreview } from '../references/previewText.tsx'
import { AssistantMessage } from './AssistantMessage.tsx'
import { ConversationMinimap, type MinimapEntry } from './ConversationMinimap.tsx'
import { editQuestion } from './EditMessageDialog.tsx'
import { NearView } from './NearView.tsx'
import { StreamingAnswer } from './StreamingAnswer.tsx'
import { ThinkingIndicator } from './ThinkingIndicator.tsx'
import { UserMessageBubble } from './UserMessageBubble.tsx'
import { useFollowEnd } from './useFollowEnd.ts'

interface ConversationViewProps {
  /** For readers of a link: without anything that changes or continues the conversation. */
  shareMode?: boolean
  /** For the floating assistant. */
  compact?: boolean
  dockedHistoryOpen?: boolean
}

/** Messages at the end that are drawn at once. */
const drawnAtOnce = 6

export const ConversationView = observer(function ConversationView({
  shareMode = false,
  compact = false,
  dockedHistoryOpen = false,
}: ConversationViewProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const conversation = shareMode ? store.currentConversation.value : store.conversation
  const messages = conversation?.messages ?? []
  const isMobile = !useMediaQuery(wideScreen)
  const isStill = useReducedMotionSnapshot()
  const area = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLDivElement>(null)
  const [activeIndex, setActiveIndex] = useState(0)
  const hasMinimap = !isMobile && !compact && !shareMode
  const { isFollowing, onScroll, release } = useFollowEnd({
    area,
    end,
    conversationId: store.currentConversationId,
    messageCount: messages.length,
  })

  function jumpTo(index: number) {
    const message = area.current?.querySelector(`[data-ai-message-index="${index}"]`)
    if (!message) return
    release()
    message.scrollIntoView({ block: 'center', behavior: isStill ? 'instant' : 'smooth' })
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
        onScroll={() => {
          onScroll()
          if (hasMinimap && area.current) setActiveIndex(middleMessage(area.current))
        }}
      >
        {isMobile && !compact && <div className="conversation-top" />}
        <div className="conversation-column">
          <div className="flex-1" />
          {!compact && messages[0] && <StartTime message={messages[0]} />}
          {!conversation && <LoadingIcon size={28} className="mx-auto my-8" />}
          <SystemPrompt messages={messages} />
          {messages.map((message, index) => (
            <NearView key={message.id} text={message.content} isNear={index >= messages.length - drawnAtOnce}>
              <Message message={message} index={index} shareMode={shareMode} />
            </NearView>
          ))}
          <LiveParts />
          <StreamingAnswer shareMode={shareMode} />
          <div ref={end} className="conversation-end" />
        </div>
      </section>
      <FinishedAnswer />
      {hasMinimap && (
        <ConversationMinimap
          messages={messages.flatMap(toEntry)}
          activeIndex={activeIndex}
          historyOpen={dockedHistoryOpen || isHistoryDialogOpen(t('conversation-history'))}
          onJump={jumpTo}
        />
      )}
    </>
  )
})

function isHistoryDialogOpen(title: string): boolean {
  const dialog = RootStore.Get(DialogStore)
  return dialog.isOpen && dialog.title === title
}

interface MessageProps {
  message: ChatMessage
  index: number
  shareMode: boolean
}

function Message({ message, index, shareMode }: MessageProps) {
  const { id, role, content, metadata, extras } = message
  if (role === 'system') return null
  if (role === 'assistant') {
    return (
      <AssistantMessage
        id={id}
        content={content}
        metadata={metadata}
        shareMode={shareMode}
        withoutAnimation
        markerIndex={index}
      />
    )
  }
  return (
    <UserMessageBubble
      id={id}
      content={content}
      images={extras?.images.filter(({ filename }) => filename !== 'generated-image')}
      references={extras?.references}
      onEdit={editQuestion}
      shareMode={shareMode}
      markerIndex={index}
    />
  )
}

const StartTime = ({ message: { createdAt } }: { message: ChatMessage }) => (
  <time className="conversation-start" dateTime={createdAt.toISOString()}>
    {createdAt.toLocaleString()}
  </time>
)

/** The role that the model plays. */
function SystemPrompt({ messages }: { messages: readonly ChatMessage[] }) {
  const prompt = messages.find(({ role }) => role === 'system')
  return prompt && <p className="conversation-prompt">{prompt.content}</p>
}

/** What shows of an answer before and beside its text. */
const LiveParts = observer(function LiveParts() {
  const { t } = useTranslation()
  const { isAnswering, currentMessageResult: answer, conversation } = RootStore.Get(AiStore)
  if (!isAnswering) return null
  const isWaiting = !answer.content && conversation?.messages.at(-1)?.role === 'user'
  return (
    <>
      {isWaiting && <ThinkingIndicator label={t('thinking')} />}
      {answer.reasoning && <ReasoningBlock reasoning={answer.reasoning} isStreaming />}
      <ToolCallList toolCalls={answer.toolCalls} toolResults={answer.toolResults} />
    </>
  )
})

/** Screen readers hear an answer once, when it is complete, and not each word. */
const FinishedAnswer = observer(function FinishedAnswer() {
  const { isAnswering, conversation } = RootStore.Get(AiStore)
  const last = conversation?.messages.at(-1)
  const [before, setBefore] = useState(last)
  const [spoken, setSpoken] = useState('')
  if (last !== before && !isAnswering) {
    setBefore(last)
    // Only an answer of this visit: opening a conversation reads nothing aloud.
    if (last?.role === 'assistant' && last.id.startsWith('a-') && before?.role === 'user')
      setSpoken(stripMarkdownPreview(last.content))
  }
  return (
    <div role="status" className="sr-only">
      {spoken}
    </div>
  )
})

const toEntry = ({ role, content }: ChatMessage, markerIndex: number): MinimapEntry[] =>
  role === 'system' ? [] : [{ role, content, markerIndex }]

/** The message in the middle of the view. They lie in their order, so half of them can be left out at each step. */
function middleMessage(area: HTMLElement): number {
  const { top, height } = area.getBoundingClientRect()
  const middle = top + height / 2
  const elements = area.querySelectorAll<HTMLElement>('[data-ai-message-index]')
  let [low, high] = [0, elements.length - 1]
  while (low < high) {
    const at = Math.floor((low + high) / 2)
    const bottom = elements[at]?.getBoundingClientRect().bottom ?? 0
    if (bottom < middle) low = at + 1
    else high = at
  }
  return Number(elements[low]?.dataset.aiMessageIndex ?? 0)
}
