import './chips.css'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { PendingAgentAttachment } from '../../stores/ai/ChatMessage.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { formatSize } from '../../texts/formatSize.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { markdownFileName } from '../../transport/notes/noteDisplayTitle.ts'
import { Tooltip, TooltipContent, TooltipTrigger } from '../../ui/controls/floating/Tooltip.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { useToolName } from '../tools/ToolRows.tsx'
import { writeOn } from './writeOn.ts'

/** An attachment of the next question. */
export interface Attached {
  key: string
  label: string
  icon?: ReactNode
  /** Shown on hover. */
  details?: ReactNode
  kind: 'tool' | 'note' | 'image' | 'file'
  remove: () => void
}

/** Returns the tool, notes, pictures and files of the next question. Call it in an observer. */
export function useAttached(): Attached[] {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { selectedAiTool: tool, referencesNotes, pendingChatImages } = store
  const toolName = useToolName(tool)
  const chips: Attached[] = tool
    ? [
        {
          key: 'tool',
          label: toolName,
          kind: 'tool',
          details: (
            <div className="ai-chip-tool">
              <strong>{toolName}</strong>
              {tool.description && <p dir="auto">{tool.description}</p>}
              <p className="ai-chip-prompt" dir="auto">
                {tool.prompt}
              </p>
            </div>
          ),
          remove: () => store.selectAiTool(null),
        },
      ]
    : []
  for (const note of referencesNotes) {
    chips.push({
      key: `note ${note.id}`,
      kind: 'note',
      label: markdownFileName(note, t('untitled')),
      icon: <Icon icon="tabler:file-text" width={16} />,
      remove: () => {
        store.referencesNotes = store.referencesNotes.filter(({ id }) => String(id) !== String(note.id))
      },
    })
  }
  for (const { id, name, url } of pendingChatImages) {
    chips.push({
      key: id,
      kind: 'image',
      label: name,
      icon: <img src={url} alt="" className="ai-chip-thumbnail" />,
      details: <img src={url} alt="" className="ai-chip-picture" />,
      remove: () => {
        store.pendingChatImages = store.pendingChatImages.filter((image) => image.id !== id)
      },
    })
  }
  for (const file of store.pendingAgentAttachments) {
    chips.push({
      key: file.id,
      kind: 'file',
      label: file.name,
      icon: file.previewUrl ? (
        <img src={file.previewUrl} alt="" className="ai-chip-thumbnail" />
      ) : (
        <Icon icon={file.previewText ? 'tabler:file-text' : 'tabler:file'} width={16} />
      ),
      details: <FileDetails {...file} />,
      remove: () => {
        store.pendingAgentAttachments = store.pendingAgentAttachments.filter(({ id }) => id !== file.id)
      },
    })
  }
  return chips
}

function FileDetails({ name, size, previewUrl, previewText }: PendingAgentAttachment) {
  if (previewUrl) return <img src={previewUrl} alt="" className="ai-chip-picture" data-kind="file" />
  if (previewText) return <pre className="ai-chip-file">{previewText}</pre>
  return (
    <span className="ai-chip-label">
      <Icon icon="tabler:file" width={16} />
      <bdi>{name}</bdi>
      <span className="text-muted">{formatSize(Math.max(1, Math.ceil(size / 1024)), 'KB')}</span>
    </span>
  )
}

/** The attachments of the next question, above its text. */
export const ComposerChips = observer(function ComposerChips() {
  const { t } = useTranslation()
  const chips = useAttached()
  if (chips.length === 0) return null
  return (
    <ul className="ai-chips" aria-label={t('reference-notes')}>
      {chips.map((chip) => (
        <li key={chip.key} className="ai-chip" data-kind={chip.kind}>
          <ChipLabel {...chip} />
          <RemoveChip {...chip} />
        </li>
      ))}
    </ul>
  )
})

function ChipLabel({ icon, label, details, kind }: Attached) {
  const text = (
    <span className="ai-chip-label">
      {icon}
      <span className="truncate">{label}</span>
    </span>
  )
  if (!details) return text
  return (
    <Tooltip>
      <TooltipTrigger delay={kind === 'tool' ? 400 : 250} render={text} />
      <TooltipContent sideOffset={6}>{details}</TooltipContent>
    </Tooltip>
  )
}

export function RemoveChip({ kind, label, remove }: Pick<Attached, 'kind' | 'label' | 'remove'>) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className="ai-chip-remove"
      aria-label={t('label-and-value', { label: t(kind === 'tool' ? 'cancel' : 'remove'), value: label })}
      onClick={() => {
        remove()
        writeOn()
      }}
    >
      <IconlyFlatIcon name="close" width={14} />
    </button>
  )
}

/** The queued question with its attachments, while an answer is running. */
export const QueuedChip = observer(function QueuedChip() {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const waiting = store.conversation?.waiting
  if (!waiting) return null
  const { text, images, files, references } = waiting
  const names = [
    ...images.map(({ filename }) => filename),
    ...files.map(({ name }) => name),
    ...references.map(({ title }) => title),
  ]
  return (
    <div className="ai-chip ai-queued">
      <Icon icon="tabler:clock" width={16} />
      <strong>{t('queued')}</strong>
      <span className="truncate">{text}</span>
      {names.length > 0 && <Icon icon="tabler:paperclip" width={14} />}
      {names.length > 0 && <span className="truncate">{names.join(', ')}</span>}
      <RemoveChip kind="tool" label={t('queued')} remove={() => store.cancelQueued()} />
    </div>
  )
})
