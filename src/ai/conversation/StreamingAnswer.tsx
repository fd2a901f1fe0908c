import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import type { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import type { ChatMessage } from '../../stores/ai/ChatMessage.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { AssistantMessage } from './AssistantMessage.tsx'
import { useShownText } from './useShownText.ts'

interface StreamingAnswerProps {
  /** While it is on its way. */
  answer?: AnswerRecord
  /** Once it is finished. */
  message?: ChatMessage
  shareMode: boolean
  markerIndex: number
}

const AgentAnswer = onDemand(async () => (await import('./AgentAnswer.tsx')).AgentAnswer)

/**
 * An answer, from its first word on. It stays the same component when it is finished: to draw a long one anew would block
 * the page for a second.
 */
export const StreamingAnswer = observer(function StreamingAnswer({
  answer,
  message,
  shareMode,
  markerIndex,
}: StreamingAnswerProps) {
  const isStreaming = message === undefined
  const text = useShownText(message?.content ?? answer?.content ?? '')
  const { notes, generatedImage } = answer ?? {}
  // The same object as long as nothing changes, as text arrives far more often than it is drawn.
  const metadata = useMemo(() => ({ notes, generatedImage }), [notes, generatedImage])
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
