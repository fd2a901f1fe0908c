import { type CSSProperties, memo } from 'react'
import { formatDate } from '../../stores/time/formatDate.ts'
import { dayOf } from './groupNotes.ts'
import { itemHeight } from './useStripWindow.ts'

interface NavigatorItemProps {
  group: { key: string; label: string }
  index: number
  isMonthStart: boolean
  isActive: boolean
  /** Pixels. */
  tick: number
  onPoint: (index: number | undefined) => void
  onShow: (day: string) => void
}

/** Leads to one group of the timeline. Its name shows while somebody points at it. */
export const NavigatorItem = memo(function NavigatorItem(props: NavigatorItemProps) {
  const { group, index, isMonthStart, isActive, tick, onPoint, onShow } = props
  const { key: day, label } = group
  const name = isMonthStart ? `${formatDate(dayOf(day), 'YYYY MMM')} · ${label}` : label
  const style: CSSProperties & Record<'--timeline-tick-width', string> = {
    '--timeline-tick-width': `${tick}px`,
    height: itemHeight,
  }
  return (
    <button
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
