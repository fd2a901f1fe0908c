import { AgentActivityPanel } from '../../agents/activity/AgentActivityPanel.tsx'
import { foldAgentEvents } from '../../agents/activity/foldAgentEvents.ts'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import { AssistantMessage } from './AssistantMessage.tsx'

interface AgentAnswerProps {
  events: readonly StoredAgentEvent[]
  markerIndex: number
}

const noMetadata = {}

/** The answer of an agent that is at work: its words, with what it does between them. */
export const AgentAnswer = ({ events, markerIndex }: AgentAnswerProps) =>
  foldAgentEvents(events).map((item) =>
    item.kind === 'text' ? (
      <AssistantMessage
        key={item.id}
        content={item.text}
        metadata={noMetadata}
        isStreaming
        withoutAnimation
        preserveLineBreaks
        markerIndex={markerIndex}
      />
    ) : (
      <AgentActivityPanel key={item.id} events={item.events} streaming />
    ),
  )
