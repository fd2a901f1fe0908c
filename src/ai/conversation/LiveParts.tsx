import { observer } from 'mobx-react-lite'
import type { Run } from '../../stores/ai/OpenConversation.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ReasoningBlock } from '../answer/ReasoningBlock.tsx'
import { ToolCallList } from '../answer/ToolCallList.tsx'
import { ThinkingIndicator } from './ThinkingIndicator.tsx'

interface LivePartsProps {
  run: Run
  /** Whether the last message is a question. False while an answer is regenerated. */
  isAsked: boolean
}

/** The parts of a running answer other than its text, such as the indicator before it starts. */
export const LiveParts = observer(function LiveParts({ run: { answer }, isAsked }: LivePartsProps) {
  const { t } = useTranslation()
  return (
    <>
      {isAsked && !answer.hasWords && <ThinkingIndicator label={t('thinking')} />}
      {answer.reasoning && <ReasoningBlock reasoning={answer.reasoning} isStreaming />}
      {answer.agentEvents.length === 0 && (
        <ToolCallList toolCalls={answer.toolCalls} toolResults={answer.toolResults} />
      )}
    </>
  )
})
