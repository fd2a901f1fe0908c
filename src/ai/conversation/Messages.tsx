import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '../../stores/ai/ChatMessage.ts'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { editQuestion } from './editQuestion.tsx'
import { LiveParts } from './LiveParts.tsx'
import { NearView } from './NearView.tsx'
import { StreamingAnswer } from './StreamingAnswer.tsx'
import { ThinkingIndicator } from './ThinkingIndicator.tsx'
import { UserMessageBubble } from './UserMessageBubble.tsx'

interface MessagesProps {
  conversation: OpenConversation
  shareMode: boolean
  /** The index of a message to scroll to. Rendered immediately with its neighbours, which would shift it otherwise. */
  wanted: number
}

// On demand: shared conversations have no buttons.
const AskAgain = onDemand(async () => (await import('./AskAgain.tsx')).AskAgain)

/** The number of last messages that are rendered immediately. */
const drawnAtOnce = 6

/**
 * The messages of a conversation and the running answer. The answer keeps its key and component when it becomes a
 * message, because remounting a long one would block the page.
 */
export const Messages = observer(function Messages({ conversation, shareMode, wanted }: MessagesProps) {
  const { t } = useTranslation()
  const { shownMessages: messages, run, edit, lastAnswer, isAnsweredElsewhere } = conversation
  const place = messages.length
  const isAsked = messages.at(-1)?.role === 'user'
  return [
    ...messages.map((message, index) => (
      <NearView
        key={keyOf(message.id)}
        index={index}
        text={message.content}
        isNear={index >= place - drawnAtOnce || Math.abs(index - wanted) <= 1}
      >
        {message.role === 'assistant' && (
          <StreamingAnswer message={message} shareMode={shareMode} markerIndex={index} />
        )}
        {message.role === 'user' && <Question message={message} shareMode={shareMode} markerIndex={index} />}
      </NearView>
    )),
    conversation.isUnanswered && !shareMode && (
      <p key="unanswered" className="conversation-cut-off">
        {t('no-answer-came')}
        <AskAgain />
      </p>
    ),
    lastAnswer === 'cutOff' && !isAsked && (
      <p key="cut-off" className="conversation-cut-off">
        {t('answer-cut-off')}
      </p>
    ),
    (isAnsweredElsewhere || (edit && !run)) && <ThinkingIndicator key="elsewhere" label={t('thinking')} />,
    run && <LiveParts key="live" run={run} isAsked={isAsked} />,
    run && (
      <NearView key={run.answer.messageId} index={place} text="" isNear>
        <StreamingAnswer answer={run.answer} shareMode={shareMode} markerIndex={place} />
      </NearView>
    ),
  ]
})

/** Returns the same key for a stopped answer as while it was running. */
const keyOf = (id: string) => id.replace(/^a-interrupted-/, 'a-')

interface QuestionProps {
  message: ChatMessage
  shareMode: boolean
  markerIndex: number
}

const Question = ({ message: { id, content, extras }, ...place }: QuestionProps) => (
  <UserMessageBubble
    id={id}
    content={content}
    images={extras?.images}
    references={extras?.references}
    onEdit={editQuestion}
    {...place}
  />
)
