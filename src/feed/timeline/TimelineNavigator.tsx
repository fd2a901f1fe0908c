import { type CSSProperties, memo, type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import { formatDate } from '../../stores/time/formatDate.ts'
import { dayOf } from './groupNotes.ts'
import { isMonthStart, tickWidth } from './navigatorItems.ts'

interface TimelineNavigatorProps {
  groups: readonly { key: string; label: string }[]
  /** Names the strip. */
  label: string
  /** The key of the group that is being read. Until that is known, the first one is marked. */
  active: string | undefined
  onShow: (key: string) => void
}

/** A strip beside the timeline that leads to each of its groups. */
export const TimelineNavigator = memo(function TimelineNavigator(props: TimelineNavigatorProps) {
  const { groups, label, active, onShow } = props
  const strip = useRef<HTMLElement>(null)
  const activeIndex = useMemo(() => groups.findIndex(({ key }) => key === active), [groups, active])
  const { from, to, onScroll } = useStripWindow(strip, groups.length, activeIndex)
  const [pointedAt, setPointedAt] = useState<number>()

  if (groups.length < 2) return null
  return (
    <div className="timeline-rail">
      <nav
        ref={strip}
        className="timeline-navigator"
        style={{ paddingBlock: edge }}
        aria-label={label}
        onScroll={onScroll}
        onPointerLeave={() => setPointedAt(undefined)}
      >
        <div style={{ height: groups.length * itemHeight, paddingTop: from * itemHeight }}>
          {groups.slice(from, to).map((group, offset) => {
            const index = from + offset
            const beginsMonth = isMonthStart(group.key, groups[index - 1]?.key)
            return (
              <NavigatorItem
                key={group.key}
                group={group}
                index={index}
                isMonthStart={beginsMonth}
                isActive={index === Math.max(activeIndex, 0)}
                tick={tickWidth(index, pointedAt, beginsMonth)}
                onPoint={setPointedAt}
                onShow={onShow}
              />
            )
          })}
        </div>
      </nav>
    </div>
  )
})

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
const NavigatorItem = memo(function NavigatorItem(props: NavigatorItemProps) {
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

/** Pixels. */
const itemHeight = 14
/** Pixels above the first item and below the last: their names are higher than they are. */
const edge = 8
/** So many items are ready beyond either edge of the strip, and so many come and go together. */
const spare = 16

/**
 * Which of its items a strip draws: years of days are thousands, and the browser would go through all of them in every
 * frame. Keeps the active one, if any, in sight.
 */
function useStripWindow(strip: RefObject<HTMLElement | null>, count: number, activeIndex: number) {
  const [passed, setPassed] = useState(0)

  useEffect(() => {
    if (!strip.current || activeIndex < 0) return
    // Not `scrollIntoView`: it would also stop the list on its way to the group.
    const { scrollTop, clientHeight } = strip.current
    const top = activeIndex * itemHeight
    strip.current.scrollTop = Math.min(top, Math.max(scrollTop, top + itemHeight + 2 * edge - clientHeight))
  }, [strip, activeIndex])

  const onScroll = () => setPassed(Math.floor((strip.current?.scrollTop ?? 0) / itemHeight / spare) * spare)
  const to = Math.min(count, passed + Math.ceil(window.innerHeight / itemHeight) + 2 * spare)
  return { from: Math.min(Math.max(0, passed - spare), to), to, onScroll }
}
