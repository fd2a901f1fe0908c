import { observer } from 'mobx-react-lite'
import type { Run } from '../../stores/ai/OpenConversation.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ReasoningBlock } from '../answer/ReasoningBlock.tsx'
import { ToolCallList } from '../answer/ToolCallList.tsx'
import { ThinkingIndicator } from './ThinkingIndicator.tsx'

interface LivePartsProps {
  run: Run
  /** The last message is a question, not an answer that the user wants in other words. */
  isAsked: boolean
}

/** What shows of an answer before and beside its text. */
export const LiveParts = observer(function LiveParts({ run: { answer }, isAsked }: LivePartsProps) {
  const { t } = useTranslation()
  return (
    <>
      {isAsked && !answer.content && <ThinkingIndicator label={t('thinking')} />}
      {answer.reasoning && <ReasoningBlock reasoning={answer.reasoning} isStreaming />}
      {answer.agentEvents.length === 0 && (
        <ToolCallList toolCalls={answer.toolCalls} toolResults={answer.toolResults} />
      )}
    </>
  )
})
