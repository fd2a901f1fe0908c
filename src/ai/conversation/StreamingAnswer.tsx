import { observer } from 'mobx-react-lite'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { AnswerRecord } from '../../stores/ai/AnswerRecord.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { AssistantMessage } from './AssistantMessage.tsx'
import { useShownText } from './useShownText.ts'

/** The answer that is on its way. The finished one is among the messages. */
export const StreamingAnswer = observer(function StreamingAnswer({ shareMode }: { shareMode: boolean }) {
  const { isAnswering, currentMessageResult } = RootStore.Get(AiStore)
  return isAnswering && <GrowingAnswer answer={currentMessageResult} shareMode={shareMode} />
})

interface GrowingAnswerProps {
  answer: AnswerRecord
  shareMode: boolean
}

const GrowingAnswer = observer(function GrowingAnswer({ answer, shareMode }: GrowingAnswerProps) {
  const text = useShownText(answer.content, true)
  const { notes, generatedImage } = answer
  if (!text && !generatedImage) return null
  return (
    <AssistantMessage content={text} metadata={{ notes, generatedImage }} shareMode={shareMode} isStreaming />
  )
})
