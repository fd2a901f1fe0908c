import './minimap.css'
import { memo, type SyntheticEvent, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { startOfText } from '../../contracts/startOfText.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

export interface MinimapEntry {
  role: 'user' | 'assistant'
  content: string
  /** The message's index in the conversation. */
  markerIndex: number
}

interface ConversationMinimapProps {
  messages: readonly MinimapEntry[]
  activeIndex: number
  /** Whether the history covers the right edge. */
  historyOpen: boolean
  onJump: (markerIndex: number) => void
}

/** A tick for each message at the edge of the window. Shows a preview, and a click scrolls to the message. */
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

  const entryAt = ({ target }: SyntheticEvent) =>
    target instanceof HTMLButtonElement ? messages[Number(target.value)] : undefined
  function show(event: SyntheticEvent) {
    const entry = entryAt(event)
    if (!entry || !(event.target instanceof Element)) return
    const { top } = event.currentTarget.getBoundingClientRect()
    setShown({ entry, top: event.target.getBoundingClientRect().top - top })
  }
  const hide = () => setShown(undefined)

  return createPortal(
    <nav
      className="conversation-map"
      aria-label={t('conversation-map')}
      data-history-open={historyOpen || undefined}
    >
      {/* biome-ignore lint/a11y: the buttons inside are the controls */}
      <ol
        ref={list}
        onPointerOver={show}
        onPointerLeave={hide}
        onFocus={show}
        onBlur={hide}
        onClick={(event) => {
          const entry = entryAt(event)
          if (entry) onJump(entry.markerIndex)
        }}
      >
        {messages.map((entry, index) => (
          <Tick
            key={entry.markerIndex}
            content={entry.content}
            index={index}
            isActive={entry.markerIndex === activeIndex}
          />
        ))}
      </ol>
      {shown && (
        <div className="conversation-map-preview" style={{ top: shown.top }}>
          <small>{t(shown.entry.role === 'user' ? 'you' : 'assistant')}</small>
          <p dir="auto">{messagePreview(shown.entry.content) || t('no-content')}</p>
        </div>
      )}
    </nav>,
    document.body,
  )
}

interface TickProps {
  content: string
  index: number
  isActive: boolean
}

/** Memoized: a long conversation has thousands of ticks, and scrolling changes two. */
const Tick = memo(function Tick({ content, index, isActive }: TickProps) {
  return (
    <li>
      <button
        type="button"
        value={index}
        aria-label={`${index + 1}. ${messagePreview(content)}`}
        aria-current={isActive || undefined}
      />
    </li>
  )
})

/** Only processes the beginning, as messages can be long. */
export const messagePreview = (content: string) =>
  startOfText(content.slice(0, 1000).replace(/\s+/g, ' ').trim(), 150)
