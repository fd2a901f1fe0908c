import './timeline.css'
import { observer } from 'mobx-react-lite'
import {
  type ReactNode,
  type Ref,
  type RefObject,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { CardSlots } from '../../notes/slots/CardSlots.tsx'
import { nearGroups } from '../../notes/slots/nearCards.ts'
import type { PlacedCards } from '../../notes/slots/placeCards.ts'
import { useCardField } from '../../notes/slots/useCardField.ts'
import { scrolledPast, scrollerOf } from '../../notes/slots/useFieldView.ts'
import { weekStart } from '../../texts/dates/weekStart.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useEveryMinute } from '../../ui/useEveryMinute.ts'
import { useScrollSpy } from '../../ui/useScrollSpy.ts'
import type { Grouping } from './groupNotes.ts'
import { groupLabel, memoizeGroups, reachedGroups } from './groupNotes.ts'
import { TimelineNavigator } from './TimelineNavigator.tsx'

interface TimelineProps {
  notes: readonly LegacyNote[]
  grouping: Grouping
  sortField: 'createdAt' | 'updatedAt'
  gap: number
  /** Older notes will follow. */
  hasMore?: boolean
  hasNavigator: boolean
  card: (note: LegacyNote) => ReactNode
  /** Rendered before the notes. */
  children?: ReactNode
}

/** One column of notes, grouped by day or week. */
export const Timeline = observer(function Timeline(props: TimelineProps) {
  const { notes, grouping, sortField, gap, hasMore = false, hasNavigator, card, children } = props
  const { t } = useTranslation()
  const weekStartsOn = weekStart()
  const groupsOf = useMemo(
    () => memoizeGroups({ grouping, sortField, weekStartsOn }, (key) => groupLabel(key, grouping, t)),
    [grouping, sortField, weekStartsOn, t],
  )
  const loaded = useMemo(() => groupsOf(notes), [groupsOf, notes])
  const groups = useMemo(() => (hasMore ? reachedGroups(loaded) : loaded), [hasMore, loaded])
  const groupedNotes = useMemo(() => groups.map((group) => group.notes), [groups])
  const field = useCardField(groupedNotes, { columns: 1, gap, lead: headingHeight })
  const { ref } = field.attributes
  const isNavigated = hasNavigator && groups.length > 1
  const placement = useNavigatorPlacement(ref, isNavigated)
  const { active, click, sectionRef } = useActiveGroup(ref, groups)

  // A stable callback: groups move whenever a card is measured, and the navigator must not re-render for that.
  const latestShow = useRef<(key: string) => void>(undefined)
  useEffect(() => {
    latestShow.current = (key) => {
      click(key)
      const index = groups.findIndex((group) => group.key === key)
      if (ref.current) scrollToGroup(ref.current, field.placed, index)
    }
  })
  const show = useCallback((key: string) => latestShow.current?.(key), [])

  return (
    <div className="timeline" data-navigator-placement={isNavigated ? placement : undefined}>
      {children}
      {isNavigated && (
        <TimelineNavigator
          groups={groups}
          label={`${t('timeline')} · ${t('quick-select')}`}
          active={active}
          onShow={show}
        />
      )}
      <div {...field.attributes} className="timeline-sections" style={{ height: field.placed.height }}>
        {field.groups.flatMap((cards) => {
          const group = groups[cards.index]
          if (!group) return []
          return (
            <TimelineSection key={group.key} ref={sectionRef} group={group} top={cards.top}>
              <CardSlots field={field} group={cards} card={card} />
            </TimelineSection>
          )
        })}
      </div>
    </div>
  )
})

/** The free margin beside the notes that the navigator needs, in pixels. */
const navigatorWidth = 54

/** Whether the navigator fits beside the notes or overlaps their edge. */
function useNavigatorPlacement(cards: RefObject<HTMLElement | null>, isShown: boolean) {
  const [placement, setPlacement] = useState<'inside' | 'outside'>('inside')
  useLayoutEffect(() => {
    const element = cards.current?.closest('.feed-content')
    const area = element?.closest('.scroll-area')
    if (!isShown || !element || !area) return setPlacement('inside')
    const measure = () => {
      const free = area.getBoundingClientRect().right - element.getBoundingClientRect().right
      setPlacement(free >= navigatorWidth ? 'outside' : 'inside')
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    sizes.observe(area)
    return () => sizes.disconnect()
  }, [cards, isShown])
  return placement
}

/** Scrolls to the heading of a group. */
function scrollToGroup(timeline: HTMLElement, cards: PlacedCards<{ id: string }>, index: number) {
  const area = scrollerOf(timeline)
  const top = cards.groupAt(index)?.top
  if (!area || top === undefined) return
  // One pixel further, so that the card above is out of sight. Otherwise the list would keep that one in place while
  // cards are measured.
  const target = top - headingHeight + 1
  const start = scrolledPast(timeline, area)
  const path = { from: Math.min(start, target), to: Math.max(start, target) }
  // Cards that are measured during a smooth scroll would move its target.
  const isMeasured = nearGroups(cards, path).every(({ near, sizes }) =>
    near.every((card) => sizes[card]?.isMeasured),
  )
  area.scrollBy({ top: target - start, behavior: isMeasured ? 'smooth' : 'instant' })
}

/** Pixels, with the space around it. */
const headingHeight = 56

interface TimelineSectionProps {
  ref: Ref<HTMLElement>
  group: { key: string; label: string; notes: readonly unknown[] }
  /** Of its cards, in pixels from the top of the timeline. */
  top: number
  children: ReactNode
}

/** The heading of a day or week and its notes. */
function TimelineSection({ ref, group, top, children }: TimelineSectionProps) {
  // At midnight, "Today" becomes "Yesterday".
  useEveryMinute()
  return (
    <section
      ref={ref}
      id={`timeline-group-${group.key}`}
      className="timeline-section"
      style={{ top: top - headingHeight }}
      data-timeline-key={group.key}
    >
      <h2 style={{ height: headingHeight }}>
        <span className="timeline-dot" />
        {group.label} <span className="timeline-count">{group.notes.length}</span>
      </h2>
      {children}
    </section>
  )
}

/**
 * The group that is being read: the topmost one in a band near the top of the viewport. It is undefined until the
 * observer has reported. `sectionRef` is the ref of all mounted sections.
 */
function useActiveGroup(field: RefObject<HTMLElement | null>, groups: readonly unknown[]) {
  const { active, click, follow } = useScrollSpy<string | undefined>(undefined)
  const [observe, setObserve] = useState<(section: HTMLElement) => () => void>()

  useEffect(() => {
    const inBand = new Set<HTMLElement>()
    const topOf = (section: HTMLElement) => section.getBoundingClientRect().top
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          if (isIntersecting && target instanceof HTMLElement) inBand.add(target)
          else if (target instanceof HTMLElement) inBand.delete(target)
        }
        const [topmost] = [...inBand].sort((a, b) => topOf(a) - topOf(b))
        if (topmost) follow(() => topmost.dataset.timelineKey)
      },
      { root: field.current && scrollerOf(field.current), rootMargin: '-8% 0px -72% 0px' },
    )
    setObserve(() => (section: HTMLElement) => {
      observer.observe(section)
      return () => {
        observer.unobserve(section)
        // The observer does not report sections that unmount.
        inBand.delete(section)
      }
    })
    return () => observer.disconnect()
  }, [field, follow])

  // biome-ignore lint/correctness/useExhaustiveDependencies: new groups are observed again, which reports the active one
  const sectionRef = useCallback((section: HTMLElement) => observe?.(section), [observe, groups])
  return { active, click, sectionRef }
}
