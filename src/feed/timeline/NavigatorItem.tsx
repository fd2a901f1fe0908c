import { type CSSProperties, memo, useEffect, useRef } from 'react'
import { formatDate } from '../../startup/stores/time/formatDate.ts'
import { dayOf } from './groupNotes.ts'

interface NavigatorItemProps {
  /** The group's key. */
  day: string
  label: string
  index: number
  isMonthStart: boolean
  isActive: boolean
  /** Pixels. */
  tick: number
  onPoint: (index: number | undefined) => void
  onShow: (day: string) => void
}

/** Scrolls the strip alone: `scrollIntoView` would also stop the list on its way to the group. */
function showInStrip(item: HTMLElement) {
  const strip = item.parentElement
  if (!strip) return
  const [own, around] = [item.getBoundingClientRect(), strip.getBoundingClientRect()]
  if (own.top < around.top) strip.scrollTop += own.top - around.top
  else if (own.bottom > around.bottom) strip.scrollTop += own.bottom - around.bottom
}

/** Leads to one group of the timeline. Its name shows while somebody points at it. */
export const NavigatorItem = memo(function NavigatorItem(props: NavigatorItemProps) {
  const { day, label, index, isMonthStart, isActive, tick, onPoint, onShow } = props
  const item = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (isActive && item.current) showInStrip(item.current)
  }, [isActive])

  const name = isMonthStart ? `${formatDate(dayOf(day), 'YYYY MMM')} · ${label}` : label
  const style: CSSProperties & Record<'--timeline-tick-width', string> = {
    '--timeline-tick-width': `${tick}px`,
  }
  return (
    <button
      ref={item}
      type="button"
      style={style}
      title={name}
      aria-label={name}
      aria-current={isActive ? 'date' : undefined}
      data-active={isActive || undefined}
      data-month-start={isMonthStart || undefined}
      onPointerEnter={() => onPoint(index)}
      onFocus={() => onPoint(index)}
      onBlur={() => onPoint(undefined)}
      onClick={() => onShow(day)}
    >
      <span className="timeline-navigator-label">{name}</span>
      <span className="timeline-navigator-tick" />
    </button>
  )
})
