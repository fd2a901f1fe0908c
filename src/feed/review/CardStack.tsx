import { type KeyboardEvent, type ReactNode, useRef, useState } from 'react'
import { clamp } from '../../platform/clamp.ts'
import { inlineKey, inlineSign } from '../../platform/inlinePosition.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { scrollsHorizontally } from '../../ui/scrollsHorizontally.ts'

interface CardStackProps<Item extends { id: string }> {
  items: readonly Item[]
  /** The position of the card on top. */
  index: number
  onIndexChange: (index: number) => void
  card: (item: Item) => ReactNode
}

/** Part of the width that a card must be dragged to turn to the next one. */
const turnDistance = 0.25
/** Pixels per millisecond of a flick that turns it too. */
const flickSpeed = 0.5

/** Cards that are swiped away sideways. Only the top card and its neighbours are rendered. */
export function CardStack<Item extends { id: string }>({
  items,
  index,
  onIndexChange,
  card,
}: CardStackProps<Item>) {
  const { t } = useTranslation()
  const topCard = useRef<HTMLDivElement>(null)
  const drag = useRef<{ pointerId: number; x: number; time: number }>(undefined)
  const [offset, setOffset] = useState(0)
  const turn = (by: number) => onIndexChange(clamp(index + by, 0, items.length - 1))

  function end(event: React.PointerEvent<HTMLElement>) {
    const start = drag.current
    if (start?.pointerId !== event.pointerId) return
    drag.current = undefined
    setOffset(0)
    if (event.type === 'pointercancel') return
    const distance = (event.clientX - start.x) * inlineSign()
    const speed = Math.abs(distance) / Math.max(1, event.timeStamp - start.time)
    const isTurn = Math.abs(distance) > event.currentTarget.offsetWidth * turnDistance || speed > flickSpeed
    if (isTurn && Math.abs(distance) > 20) turn(distance < 0 ? 1 : -1)
  }

  function onKeyDown({ key, target, currentTarget }: KeyboardEvent<HTMLElement>) {
    const by = { ArrowRight: 1, ArrowLeft: -1 }[inlineKey(key)]
    if (!by || (target !== currentTarget && target !== topCard.current)) return
    // The card loses the focus as soon as it is no longer on top, and the next key would go nowhere.
    currentTarget.focus()
    turn(by)
  }

  return (
    <section
      className="card-stack"
      aria-label={t('daily-review')}
      aria-roledescription="carousel"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys turn the cards
      tabIndex={0}
      data-dragging={offset !== 0 || undefined}
      data-no-sidebar-swipe={index > 0 || undefined}
      onKeyDown={onKeyDown}
      onPointerDown={({ pointerId, clientX: x, timeStamp: time, button, target }) => {
        const isControl =
          target instanceof Element && (target.closest('input, audio, video') || scrollsHorizontally(target))
        if (button === 0 && !isControl) drag.current = { pointerId, x, time }
      }}
      onPointerMove={({ pointerId, clientX, currentTarget }) => {
        if (drag.current?.pointerId !== pointerId) return
        const distance = (clientX - drag.current.x) * inlineSign()
        if (Math.abs(distance) > 6) currentTarget.setPointerCapture(pointerId)
        const isAtEnd = distance > 0 ? index === 0 : index === items.length - 1
        setOffset(isAtEnd ? distance / 2 : distance)
      }}
      onDragStart={(event) => event.preventDefault()}
      onPointerUp={end}
      onPointerCancel={end}
    >
      {items.map((item, place) => {
        const behind = place - index
        const side = behind * inlineSign()
        const x = offset * inlineSign()
        if (Math.abs(behind) > 1) return null
        return (
          <div
            key={item.id}
            ref={behind === 0 ? topCard : undefined}
            className="card-stack-card"
            data-id={item.id}
            inert={behind !== 0}
            // Keys scroll a long card only while it has the focus.
            tabIndex={behind === 0 ? 0 : undefined}
            style={{
              zIndex: 2 - Math.abs(behind),
              transform: behind
                ? `translateX(${side * 5}%) rotate(${side * 2}deg) scale(0.95)`
                : `translateX(${x}px) rotate(${x / 40}deg)`,
            }}
          >
            {card(item)}
          </div>
        )
      })}
    </section>
  )
}
