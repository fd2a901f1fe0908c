import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import type { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import type { ChatMessage } from '../../stores/ai/ChatMessage.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { AssistantMessage } from './AssistantMessage.tsx'
import { useRunningText, useShownText } from './useShownText.ts'

interface StreamingAnswerProps {
  /** Set while the answer is running. */
  answer?: AnswerRecord
  /** Set when it is finished. */
  message?: ChatMessage
  shareMode: boolean
  markerIndex: number
}

const AgentAnswer = onDemand(async () => (await import('./AgentAnswer.tsx')).AgentAnswer)

/**
 * A running or finished answer. Uses the same component for both, because remounting a long one would block the page for a
 * second.
 */
export const StreamingAnswer = observer(function StreamingAnswer({
  answer,
  message,
  shareMode,
  markerIndex,
}: StreamingAnswerProps) {
  const isStreaming = message === undefined
  const running = useRunningText(answer)
  const text = useShownText(message?.content ?? running)
  const { notes, generatedImages } = answer ?? {}
  // Memoized for `AssistantMessage`: this component renders more often than the text is drawn.
  const metadata = useMemo(() => ({ notes, generatedImages }), [notes, generatedImages])
  if (isStreaming && answer && answer.agentEvents.length > 0) {
    return <AgentAnswer events={answer.agentEvents} markerIndex={markerIndex} />
  }
  return (
    <AssistantMessage
      id={message?.id}
      content={text}
      metadata={message?.metadata ?? metadata}
      shareMode={shareMode}
      isStreaming={isStreaming}
      withoutAnimation={!isStreaming}
      markerIndex={markerIndex}
    />
  )
})
