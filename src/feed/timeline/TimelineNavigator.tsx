import { memo, useMemo, useRef, useState } from 'react'
import { NavigatorItem } from './NavigatorItem.tsx'
import { isMonthStart, tickWidth } from './navigatorItems.ts'
import { edge, itemHeight, useStripWindow } from './useStripWindow.ts'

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
