import { memo } from 'react'
import type { ChatFilePart, ChatReference } from '../../contracts/ai/chat.ts'
import { safeMediaUrl } from '../../markdown/render/safeUrl.ts'
import { copyText } from '../../platform/copyText.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { ownDirection } from '../../texts/ownDirection.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'

interface UserMessageBubbleProps {
  id: string
  content: string
  images?: readonly ChatFilePart[]
  references?: readonly ChatReference[]
  onEdit: (id: string, content: string) => void
  shareMode?: boolean
  /** The message's index in the conversation. The minimap uses it to find the element. */
  markerIndex: number
}

// On demand: shared conversations have no buttons.
const RepeatButton = onDemand(async () => (await import('./RepeatButton.tsx')).RepeatButton)

export const UserMessageBubble = memo(function UserMessageBubble({
  id,
  content,
  images = [],
  references = [],
  onEdit,
  shareMode = false,
  markerIndex,
}: UserMessageBubbleProps) {
  const { t } = useTranslation()
  // Leaves out pictures drawn by the model, which have no URL here and are shown in an earlier answer.
  const pictures = images
    .map(({ url, filename }) => ({ src: safeMediaUrl(url), alt: filename }))
    .filter(({ src }) => src)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form fields
    <div
      role="group"
      aria-label={t('you')}
      className="chat-message question"
      data-ai-message-index={markerIndex}
    >
      <div className="question-bubble">
        {pictures.length > 0 && (
          <div className="question-images">
            {pictures.map(({ src, alt }) => (
              <img key={src} src={src} alt={alt} />
            ))}
          </div>
        )}
        {references.length > 0 && (
          <ul className="question-notes">
            {references.map((note) => (
              <li key={note.id}>
                <Icon icon="tabler:file-text" width={14} />
                <bdi>{note.title}</bdi>
              </li>
            ))}
          </ul>
        )}
        <div dir={ownDirection(content)}>{content}</div>
      </div>
      {id && !shareMode && (
        <div className="message-actions">
          <RepeatButton tooltip="edit" icon="tabler:pencil" onClick={() => onEdit(id, content)} />
          <IconButton tooltip="copy" icon="tabler:copy" size={16} onClick={() => copyMessage(content)} />
        </div>
      )}
    </div>
  )
})

export function copyMessage(text: string) {
  if (copyText(text)) RootStore.Get(ToastPlugin).success(translations.t('operation-success'))
}
