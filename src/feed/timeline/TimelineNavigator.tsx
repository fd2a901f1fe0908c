import { useCallback, useMemo, useRef, useState } from 'react'
import { NavigatorItem } from './NavigatorItem.tsx'
import { monthStarts, tickWidth } from './navigatorItems.ts'
import { sectionId, useActiveGroup } from './useActiveGroup.ts'

interface TimelineNavigatorProps {
  groups: readonly { key: string; label: string }[]
  /** Names the strip. */
  label: string
}

/** A strip beside the timeline that leads to each of its groups. */
export function TimelineNavigator({ groups, label }: TimelineNavigatorProps) {
  const rail = useRef<HTMLElement>(null)
  const keys = useMemo(() => groups.map(({ key }) => key), [groups])
  const starts = useMemo(() => monthStarts(keys), [keys])
  const [active, setActive] = useActiveGroup(rail, keys)
  const [pointedAt, setPointedAt] = useState<number>()
  const show = useCallback(
    (key: string) => {
      setActive(key)
      document.getElementById(sectionId(key))?.scrollIntoView({ behavior: 'smooth', block: 'start' })
    },
    [setActive],
  )

  if (groups.length < 2) return null
  return (
    <div className="timeline-rail">
      <nav
        ref={rail}
        className="timeline-navigator"
        aria-label={label}
        onPointerLeave={() => setPointedAt(undefined)}
      >
        {groups.map((group, index) => {
          const isMonthStart = starts[index] ?? false
          return (
            <NavigatorItem
              key={group.key}
              day={group.key}
              label={group.label}
              index={index}
              isMonthStart={isMonthStart}
              isActive={group.key === active}
              tick={tickWidth(index, pointedAt, isMonthStart)}
              onPoint={setPointedAt}
              onShow={show}
            />
          )
        })}
      </nav>
    </div>
  )
}
