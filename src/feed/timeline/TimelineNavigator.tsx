import { type CSSProperties, memo, type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { dayOf } from './groupNotes.ts'

interface TimelineNavigatorProps {
  groups: readonly { key: string; label: string }[]
  /** Its accessible name. */
  label: string
  /** The key of the group that is being read. If unknown, the first one is marked. */
  active: string | undefined
  onShow: (key: string) => void
}

/** A strip beside the timeline with a button that scrolls to each group. */
export const TimelineNavigator = memo(function TimelineNavigator(props: TimelineNavigatorProps) {
  const { groups, label, active, onShow } = props
  const strip = useRef<HTMLElement>(null)
  const activeIndex = useMemo(() => groups.findIndex(({ key }) => key === active), [groups, active])
  const { from, to, onScroll } = useVisibleItems(strip, groups.length, activeIndex)
  const [hovered, setHovered] = useState<number>()

  if (groups.length < 2) return null
  return (
    <div className="timeline-rail">
      <nav
        ref={strip}
        className="timeline-navigator"
        style={{ paddingBlock: edge }}
        aria-label={label}
        onScroll={onScroll}
        onPointerLeave={() => setHovered(undefined)}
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
                tick={tickWidth(index, hovered, beginsMonth)}
                onHover={setHovered}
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
  /** Its width in pixels. */
  tick: number
  onHover: (index: number | undefined) => void
  onShow: (day: string) => void
}

/** Scrolls to one group. Its label is visible on hover and focus. */
const NavigatorItem = memo(function NavigatorItem(props: NavigatorItemProps) {
  const { group, index, isMonthStart, isActive, tick, onHover, onShow } = props
  const { key: day, label } = group
  const name = isMonthStart ? `${formatDay(dayOf(day), 'monthOfYear')} · ${label}` : label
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
      onPointerEnter={() => onHover(index)}
      onFocus={() => onHover(index)}
      onBlur={() => onHover(undefined)}
      onClick={() => onShow(day)}
    >
      <span className="timeline-navigator-label">{name}</span>
      <span className="timeline-navigator-tick" />
    </button>
  )
})

/** Pixels. */
const itemHeight = 14
/** Pixels above the first item and below the last, whose labels are higher than the items. */
const edge = 8
/** Items rendered beyond either end of the visible part, which also moves in steps of this size. */
const overscan = 16

/**
 * The range of items to render: years of days are thousands of items, which would slow down every frame. Also scrolls
 * the active item into view.
 */
function useVisibleItems(strip: RefObject<HTMLElement | null>, count: number, activeIndex: number) {
  const [first, setFirst] = useState(0)

  useEffect(() => {
    if (!strip.current || activeIndex < 0) return
    // `scrollIntoView` would interrupt the smooth scroll of the list.
    const { scrollTop, clientHeight } = strip.current
    const top = activeIndex * itemHeight
    strip.current.scrollTop = Math.min(top, Math.max(scrollTop, top + itemHeight + 2 * edge - clientHeight))
  }, [strip, activeIndex])

  const onScroll = () =>
    setFirst(Math.floor((strip.current?.scrollTop ?? 0) / itemHeight / overscan) * overscan)
  const to = Math.min(count, first + Math.ceil(window.innerHeight / itemHeight) + 2 * overscan)
  return { from: Math.min(Math.max(0, first - overscan), to), to, onScroll }
}

const monthOf = (key = '') => key.slice(0, -'-DD'.length)

/** Whether a group is the first of its month, given its key and that of the previous group. */
export const isMonthStart = (key: string, before: string | undefined) => monthOf(key) !== monthOf(before)

const widthsByDistance = [30, 23, 16]

/** The width of an item's tick in pixels: ticks grow towards the hovered one. */
export function tickWidth(index: number, hovered: number | undefined, beginsMonth: boolean): number {
  const distance = hovered === undefined ? Number.POSITIVE_INFINITY : Math.abs(index - hovered)
  return Math.max(widthsByDistance[distance] ?? 10, beginsMonth ? 16 : 0)
}
