import { type ComponentProps, memo, useMemo, useState } from 'react'
import { readAgentAnswer } from '../../agents/activity/readAgentAnswer.ts'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { AssistantMetadata } from '../../stores/ai/ChatMessage.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { AnswerMarkdown } from '../answer/AnswerMarkdown.tsx'
import { ReasoningBlock } from '../answer/ReasoningBlock.tsx'
import { ToolCallList } from '../answer/ToolCallList.tsx'
import { copyMessage } from './UserMessageBubble.tsx'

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
  const { reasoning, reasoningDuration, toolCalls = [], toolResults, generatedImage, notes = [] } = metadata
  const agentEvents = (!isStreaming && metadata.agentEvents) || noEvents
  const { text: content, events } = useMemo(
    () => readAgentAnswer(wholeContent, agentEvents),
    [wholeContent, agentEvents],
  )
  const isAgentRun = events.length > 0
  if (!content && !generatedImage && !reasoning && toolCalls.length === 0 && !isAgentRun) return null
  const hasActions = !isStreaming && !shareMode
  return (
    <div
      className={classes('chat-message answer-message', withoutAnimation && 'is-still')}
      data-ai-message-index={markerIndex}
    >
      {!isStreaming && reasoning && <ReasoningBlock reasoning={reasoning} durationMs={reasoningDuration} />}
      {!isStreaming && !isAgentRun && <ToolCallList toolCalls={toolCalls} toolResults={toolResults} />}
      {isAgentRun && <AgentActivityPanel events={events} />}
      {notes.length > 0 && <AnswerNotes notes={notes} />}
      {generatedImage && <GeneratedImage {...generatedImage} />}
      {content && (
        <AnswerMarkdown
          text={content}
          isStreaming={isStreaming}
          preserveLineBreaks={preserveLineBreaks || isAgentRun}
        />
      )}
      {hasActions && <AnswerActions id={id} content={content} metadata={metadata} />}
      {hasActions && <Followups questions={metadata.followups} />}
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

interface SaveButtonProps extends Pick<ComponentProps<typeof IconButton>, 'tooltip' | 'icon' | 'classNames'> {
  content: string
  type: LegacyNote['type']
}

/** Saves an answer as a note. Queued, so that it also works while another note is being saved. */
function SaveButton({ content, type, ...look }: SaveButtonProps) {
  const [isSaving, setSaving] = useState(false)
  async function save() {
    setSaving(true)
    try {
      await RootStore.Get(QuenzoStore).upsertNote.enqueue({ content, type })
    } catch (error) {
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    }
    setSaving(false)
  }
  return <IconButton size={16} loading={isSaving} onClick={save} {...look} />
}

function AnswerActions({
  id,
  content,
  metadata,
}: Pick<AssistantMessageProps, 'id' | 'content' | 'metadata'>) {
  const { t } = useTranslation()
  const { usage, fristCharDelay = 0 } = metadata
  const total = usage?.totalTokens ?? 0
  return (
    <div className="message-actions">
      {content && (
        <>
          <SaveButton
            tooltip="add-to-quenzo"
            icon="tabler:bolt"
            classNames={{ icon: 'text-(--pin)' }}
            {...{ content, type: NoteType.QUENZO }}
          />
          <SaveButton
            tooltip="add-to-note"
            icon="navigation:notes"
            classNames={{ icon: 'text-info' }}
            {...{ content, type: NoteType.NOTE }}
          />
          <IconButton tooltip="copy" icon="tabler:copy" size={16} onClick={() => copyMessage(content)} />
        </>
      )}
      {id && (
        <IconButton
          tooltip="refresh"
          icon="tabler:refresh"
          size={16}
          onClick={() => RootStore.Get(AiStore).regenerate(id)}
        />
      )}
      {total > 0 && (
        <small className="answer-usage">
          {t('label-and-value', { label: t('total-tokens'), value: total })}
          {fristCharDelay > 0 &&
            ` | ${t('label-and-value', { label: t('first-char-delay'), value: `${fristCharDelay}ms` })}`}
        </small>
      )}
    </div>
  )
}

function Followups({ questions = [] }: { questions?: readonly string[] }) {
  const { t } = useTranslation()
  if (questions.length === 0) return null
  return (
    <section className="followups">
      <h3>{t('follow-ups')}</h3>
      {questions.map((question, index) => (
        <button
          key={question}
          type="button"
          style={{ animationDelay: `${index * 90}ms` }}
          onClick={() => RootStore.Get(AiStore).sendSuggestion(question)}
        >
          <Icon icon="tabler:arrow-right" width={16} />
          <bdi>{question}</bdi>
        </button>
      ))}
    </section>
  )
}
