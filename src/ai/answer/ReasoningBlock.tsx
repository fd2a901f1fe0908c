import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

interface ReasoningBlockProps {
  reasoning: string
  isStreaming?: boolean
  durationMs?: number
}

/** The model's reasoning. Open while it streams, and collapsed afterwards. */
export function ReasoningBlock({ reasoning, isStreaming = false, durationMs }: ReasoningBlockProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const isShown = isOpen || isStreaming
  const seconds = Math.max(1, Math.round((durationMs ?? 0) / 1000))
  return (
    <div className="reasoning">
      <button
        type="button"
        className="answer-fold"
        aria-expanded={isShown}
        onClick={() => setOpen((before) => !before)}
      >
        <Icon icon="tabler:brain" width={16} />
        {!isStreaming && durationMs ? t('thought-for-seconds', { seconds }) : t('reasoning')}
        <Icon icon={isShown ? 'tabler:chevron-up' : 'tabler:chevron-down'} width={14} />
      </button>
      {isShown && (
        <div className="reasoning-text" dir="auto" data-streaming={isStreaming || undefined}>
          {reasoning}
        </div>
      )}
    </div>
  )
}
