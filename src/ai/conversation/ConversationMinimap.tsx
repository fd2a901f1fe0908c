import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../texts/useTranslation.ts'

export interface MinimapEntry {
  role: 'user' | 'assistant'
  content: string
  /** The message's place in the conversation. */
  markerIndex: number
}

interface ConversationMinimapProps {
  messages: readonly MinimapEntry[]
  activeIndex: number
  /** The history covers the right edge. */
  historyOpen: boolean
  onJump: (markerIndex: number) => void
}

/** One tick for each message at the edge of the window, with a preview, to jump to. */
export function ConversationMinimap({
  messages,
  activeIndex,
  historyOpen,
  onJump,
}: ConversationMinimapProps) {
  const { t } = useTranslation()
  const [shown, setShown] = useState<{ entry: MinimapEntry; top: number }>()
  const list = useRef<HTMLOListElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: keeps the active tick in view
  useEffect(() => {
    const active = list.current?.querySelector('[aria-current]')
    active?.scrollIntoView({ block: 'nearest' })
  }, [activeIndex])
  if (messages.length < 2) return null
  const preview = shown && messagePreview(shown.entry.content)
  return createPortal(
    <nav
      className="conversation-map"
      aria-label={t('conversation-map')}
      data-history-open={historyOpen || undefined}
    >
      <ol ref={list}>
        {messages.map((entry, index) => {
          const show = (element: HTMLElement) => setShown({ entry, top: element.getBoundingClientRect().top })
          return (
            <li key={entry.markerIndex}>
              <button
                type="button"
                aria-label={`${index + 1}. ${messagePreview(entry.content)}`}
                aria-current={entry.markerIndex === activeIndex || undefined}
                onPointerEnter={(event) => show(event.currentTarget)}
                onPointerLeave={() => setShown(undefined)}
                onFocus={(event) => show(event.currentTarget)}
                onBlur={() => setShown(undefined)}
                onClick={() => onJump(entry.markerIndex)}
              />
            </li>
          )
        })}
      </ol>
      {shown && (
        <div className="conversation-map-preview" style={{ top: shown.top }}>
          <small>{t(shown.entry.role === 'user' ? 'you' : 'assistant')}</small>
          <p>{preview || t('no-content')}</p>
        </div>
      )}
    </nav>,
    document.body,
  )
}

export const messagePreview = (content: string) => content.replace(/\s+/g, ' ').trim().slice(0, 150)
