import { observer } from 'mobx-react-lite'
import { type ComponentProps, useRef, useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { NoteType } from '../../contracts/notes/legacyNote.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { AssistantMetadata } from '../../stores/ai/ChatMessage.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { errorMessage } from '../../stores/state/CallState.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { writeOn } from '../composer/writeOn.ts'
import { RepeatButton } from './RepeatButton.tsx'
import { copyMessage } from './UserMessageBubble.tsx'

interface SaveButtonProps extends Pick<ComponentProps<typeof IconButton>, 'tooltip' | 'icon' | 'classNames'> {
  content: string
  type: LegacyNote['type']
}

/** Saves an answer as a note. Queued, so that it also works while another note is being saved. */
function SaveButton({ content, type, ...look }: SaveButtonProps) {
  const [isSaving, setSaving] = useState(false)
  /** The note that the service may have, though no answer came. */
  const sent = useRef<{ serviceId: string; content: string }>(undefined)
  async function save() {
    setSaving(true)
    try {
      const { answerAsNote } = await import('../../editor/ai/answer/answerAsNote.ts')
      const note = answerAsNote(content)
      // After a lost connection, more of an answer may have come since.
      if (sent.current?.content !== note) sent.current = { serviceId: randomUuid(), content: note }
      const saved = await RootStore.Get(QuenzoStore).upsertNote.enqueue({ ...sent.current, type })
      if (saved) sent.current = undefined
    } catch (error) {
      RootStore.Get(ToastPlugin).error(errorMessage(error))
    }
    setSaving(false)
  }
  return <IconButton size={16} loading={isSaving} onClick={save} {...look} />
}

interface AnswerActionsProps {
  id?: string
  content: string
  metadata: AssistantMetadata
}

/** What people can do with an answer, and what they could ask next. */
export const AnswerActions = ({ id, content, metadata }: AnswerActionsProps) => (
  <>
    <Buttons id={id} content={content} metadata={metadata} />
    <Followups questions={metadata.followups} />
  </>
)

const Buttons = observer(function Buttons({ id, content, metadata }: AnswerActionsProps) {
  const { t } = useTranslation()
  const isLast = RootStore.Get(AiStore).conversation?.messages.at(-1)?.id === id
  const { usage, fristCharDelay = 0, generatedImages = [] } = metadata
  const pictures = generatedImages.map(
    ({ prompt, url }) => `![${prompt.replace(/[[\]\\\s]+/g, ' ')}](${url})`,
  )
  const note = [...pictures, content].filter(Boolean).join('\n\n')
  const total = usage?.totalTokens ?? 0
  return (
    <div className="message-actions">
      {note && (
        <>
          <SaveButton
            tooltip="add-to-quenzo"
            icon="tabler:bolt"
            classNames={{ icon: 'text-(--pin)' }}
            {...{ content: note, type: NoteType.QUENZO }}
          />
          <SaveButton
            tooltip="add-to-note"
            icon="navigation:notes"
            classNames={{ icon: 'text-info' }}
            {...{ content: note, type: NoteType.NOTE }}
          />
        </>
      )}
      {content && (
        <IconButton tooltip="copy" icon="tabler:copy" size={16} onClick={() => copyMessage(content)} />
      )}
      {id && isLast && (
        <RepeatButton
          tooltip="refresh"
          icon="tabler:refresh"
          onClick={() => {
            void RootStore.Get(AiStore).regenerate(id)
            writeOn()
          }}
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
})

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
          onClick={() => {
            void RootStore.Get(AiStore).sendSuggestion(question)
            writeOn()
          }}
        >
          <Icon icon="tabler:arrow-right" width={16} />
          <bdi>{question}</bdi>
        </button>
      ))}
    </section>
  )
}
