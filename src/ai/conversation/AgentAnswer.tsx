import { memo } from 'react'
import { AgentActivityPanel } from '../../agents/activity/AgentActivityPanel.tsx'
import { foldAgentEvents } from '../../agents/activity/foldAgentEvents.ts'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { AssistantMessage } from './AssistantMessage.tsx'
import { useShownText } from './useShownText.ts'

interface AgentAnswerProps {
  events: readonly StoredAgentEvent[]
  markerIndex: number
}

/** The answer of a running agent: its texts, with its activity between them. */
export const AgentAnswer = ({ events, markerIndex }: AgentAnswerProps) =>
  foldAgentEvents(events).map((item) =>
    item.kind === 'text' ? (
      <AgentWords key={item.id} text={item.text} markerIndex={markerIndex} />
    ) : (
      <GrowingActivity key={item.id} events={item.events} streaming />
    ),
  )

/** Its events are only ever added to. Drawn for each word of the answer, the results of many steps would hold up the page. */
const GrowingActivity = memo(
  AgentActivityPanel,
  (drawn, latest) => drawn.events.length === latest.events.length,
)

const noMetadata = {}

const AgentWords = ({ text, markerIndex }: { text: string; markerIndex: number }) => (
  <AssistantMessage
    content={useShownText(text)}
    metadata={noMetadata}
    isStreaming
    withoutAnimation
    preserveLineBreaks
    markerIndex={markerIndex}
  />
)
