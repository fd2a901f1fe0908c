import { memo, useMemo } from 'react'
import { readAgentAnswer } from '../../agents/activity/readAgentAnswer.ts'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import type { AssistantMetadata } from '../../stores/ai/ChatMessage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { classes } from '../../ui/controls/classes.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { AnswerMarkdown } from '../answer/AnswerMarkdown.tsx'
import { ReasoningBlock } from '../answer/ReasoningBlock.tsx'
import { ToolCallList } from '../answer/ToolCallList.tsx'

interface AssistantMessageProps {
  id?: string
  content: string
  metadata: AssistantMetadata
  shareMode?: boolean
  isStreaming?: boolean
  withoutAnimation?: boolean
  /** Keeps single line breaks, as agents write them. */
  preserveLineBreaks?: boolean
  markerIndex?: number
}

const AgentActivityPanel = onDemand(
  async () => (await import('../../agents/activity/AgentActivityPanel.tsx')).AgentActivityPanel,
)

// On demand: shared conversations have no buttons.
const AnswerActions = onDemand(async () => (await import('./AnswerActions.tsx')).AnswerActions)

const AnswerNotes = onDemand(async () => (await import('./AnswerNotes.tsx')).AnswerNotes)

const noEvents: readonly StoredAgentEvent[] = []

/** An answer with its reasoning, tool calls, notes and buttons. */
export const AssistantMessage = memo(function AssistantMessage({
  id,
  content: wholeContent,
  metadata,
  shareMode = false,
  isStreaming = false,
  withoutAnimation = false,
  preserveLineBreaks = false,
  markerIndex,
}: AssistantMessageProps) {
  const { t } = useTranslation()
  const {
    reasoning,
    reasoningDuration,
    toolCalls = [],
    toolResults,
    generatedImages = [],
    notes = [],
  } = metadata
  const agentEvents = (!isStreaming && metadata.agentEvents) || noEvents
  const { text: content, events } = useMemo(
    () => readAgentAnswer(wholeContent, agentEvents),
    [wholeContent, agentEvents],
  )
  const isAgentRun = events.length > 0
  if (!content && generatedImages.length === 0 && !reasoning && toolCalls.length === 0 && !isAgentRun)
    return null
  const hasActions = !isStreaming && !shareMode
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form fields
    <div
      role="group"
      aria-label={t('assistant')}
      className={classes('chat-message answer-message', withoutAnimation && 'is-still')}
      data-ai-message-index={markerIndex}
    >
      {!isStreaming && reasoning && <ReasoningBlock reasoning={reasoning} durationMs={reasoningDuration} />}
      {!isStreaming && !isAgentRun && <ToolCallList toolCalls={toolCalls} toolResults={toolResults} />}
      {isAgentRun && <AgentActivityPanel events={events} />}
      {notes.length > 0 && <AnswerNotes notes={notes} />}
      {generatedImages.map((image) => (
        <GeneratedImage key={image.attachmentId} {...image} />
      ))}
      {content && (
        <AnswerMarkdown
          text={content}
          isStreaming={isStreaming}
          preserveLineBreaks={preserveLineBreaks || isAgentRun}
        />
      )}
      {hasActions && <AnswerActions id={id} content={content} metadata={metadata} />}
    </div>
  )
})

function GeneratedImage({ url, prompt }: { url: string; prompt: string }) {
  const { t } = useTranslation()
  return (
    <a
      className="generated-image"
      href={apiUrl(url)}
      target="_blank"
      rel="noopener noreferrer"
      aria-label={t('open-original-image')}
    >
      <img src={apiUrl(url)} alt={prompt} />
    </a>
  )
}
