import './timeline.css'
import { observer } from 'mobx-react-lite'
import {
  type ReactNode,
  type Ref,
  type RefObject,
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { dateLocale } from '../../stores/time/dateLocale.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { CardSlots } from '../slots/CardSlots.tsx'
import { nearGroups } from '../slots/nearCards.ts'
import type { PlacedCards } from '../slots/placeCards.ts'
import { useCardField } from '../slots/useCardField.ts'
import { scrolledPast, scrollerOf } from '../slots/useFieldView.ts'
import { groupKeeper } from './groupKeeper.ts'
import { groupLabel } from './groupLabel.ts'
import type { Grouping } from './groupNotes.ts'
import { TimelineNavigator } from './TimelineNavigator.tsx'

interface TimelineProps {
  notes: readonly LegacyNote[]
  grouping: Grouping
  sortField: 'createdAt' | 'updatedAt'
  gap: number
  hasNavigator: boolean
  card: (note: LegacyNote) => ReactNode
  /** Stands before the notes, once there is a place for them. */
  children?: ReactNode
}

/** One column of notes, grouped by day or week. */
export const Timeline = observer(function Timeline(props: TimelineProps) {
  const { notes, grouping, sortField, gap, hasNavigator, card, children } = props
  const { t } = useTranslation()
  const { library: locale } = dateLocale.get()
  const groupsOf = useMemo(
    () => groupKeeper({ grouping, sortField, locale }, (key) => groupLabel(key, grouping, t)),
    [grouping, sortField, locale, t],
  )
  const groups = useMemo(() => groupsOf(notes), [groupsOf, notes])
  const groupedNotes = useMemo(() => groups.map((group) => group.notes), [groups])
  const field = useCardField(groupedNotes, { columns: 1, gap, lead: headingHeight })
  const { ref } = field.attributes
  const isNavigated = hasNavigator && groups.length > 1
  const place = useNavigatorPlace(ref, isNavigated)
  const { active, choose, watch } = useActiveGroup(ref, groups)

  // Each card that is measured moves the groups: the strip must not be drawn again for that.
  const showNow = useRef<(key: string) => void>(undefined)
  useEffect(() => {
    showNow.current = (key) => {
      choose(key)
      const index = groups.findIndex((group) => group.key === key)
      if (ref.current) scrollToGroup(ref.current, field.placed, index)
    }
  })
  const show = useCallback((key: string) => showNow.current?.(key), [])

  return (
    <div className="timeline" data-navigator-placement={isNavigated ? place : undefined}>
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
            <TimelineSection
              key={group.key}
              ref={watch}
              day={group.key}
              label={group.label}
              count={group.notes.length}
              top={cards.top}
            >
              <CardSlots field={field} group={cards} card={card} />
            </TimelineSection>
          )
        })}
      </div>
    </div>
  )
})

/** The free margin beside the notes that the strip needs, in pixels. */
const room = 54

/** Whether the strip stands beside the notes or over their edge. */
function useNavigatorPlace(cards: RefObject<HTMLElement | null>, isShown: boolean) {
  const [place, setPlace] = useState<'inside' | 'outside'>('inside')
  useLayoutEffect(() => {
    const element = cards.current?.closest('.feed-content')
    const area = element?.closest('.scroll-area')
    if (!isShown || !element || !area) return setPlace('inside')
    const measure = () => {
      const free = area.getBoundingClientRect().right - element.getBoundingClientRect().right
      setPlace(free >= room ? 'outside' : 'inside')
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    sizes.observe(area)
    return () => sizes.disconnect()
  }, [cards, isShown])
  return place
}

/** Scrolls a timeline to the heading of one of its groups. */
function scrollToGroup(timeline: HTMLElement, cards: PlacedCards<{ id: string }>, index: number) {
  const area = scrollerOf(timeline)
  const top = cards.groupAt(index)?.top
  if (!area || top === undefined) return
  // With nothing of the card above it in sight: the list would hold that one still, and it may have yet to get its height.
  const goal = top - headingHeight + 1
  const start = scrolledPast(timeline, area)
  const way = { from: Math.min(start, goal), to: Math.max(start, goal) }
  // Cards that get their heights on a smooth way would move the goal.
  const isKnown = nearGroups(cards, way).every(({ near, sizes }) =>
    near.every((card) => sizes[card]?.isMeasured),
  )
  area.scrollBy({ top: goal - start, behavior: isKnown ? 'smooth' : 'instant' })
}

/** Pixels that a heading takes, with the room around it. */
const headingHeight = 56

interface TimelineSectionProps {
  ref: Ref<HTMLElement>
  /** The group's key. */
  day: string
  label: string
  count: number
  /** Where its cards begin, in pixels from the top of the timeline. */
  top: number
  children: ReactNode
}

/** The notes of one day or week, below its name. */
const TimelineSection = ({ ref, day, label, count, top, children }: TimelineSectionProps) => (
  <section
    ref={ref}
    id={`timeline-group-${day}`}
    className="timeline-section"
    style={{ top: top - headingHeight }}
    data-timeline-key={day}
  >
    <h2 style={{ height: headingHeight }}>
      <span className="timeline-dot" />
      {label} <span className="timeline-count">{count}</span>
    </h2>
    {children}
  </section>
)

/**
 * The topmost of the groups that lie in a band near the top of the list: what people are reading; none until the browser
 * has said so. `watch` is the ref of each section that is on the page.
 */
function useActiveGroup(field: RefObject<HTMLElement | null>, groups: readonly { key: string }[]) {
  const [chosen, setChosen] = useState<{ among: typeof groups; key?: string }>()
  const [observer, setObserver] = useState<IntersectionObserver>()
  const choose = (key?: string) => setChosen({ among: groups, key })
  const reached = useEffectEvent(choose)

  useEffect(() => {
    const inBand = new Set<Element>()
    const topOf = (section: Element) => section.getBoundingClientRect().top
    const sections = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          if (isIntersecting) inBand.add(target)
          else inBand.delete(target)
        }
        const [topmost] = [...inBand].sort((a, b) => topOf(a) - topOf(b))
        if (topmost instanceof HTMLElement) reached(topmost.dataset.timelineKey)
      },
      { root: field.current && scrollerOf(field.current), rootMargin: '-8% 0px -72% 0px' },
    )
    setObserver(sections)
    return () => sections.disconnect()
  }, [field])

  // biome-ignore lint/correctness/useExhaustiveDependencies: other groups are watched anew, which reports where they are
  const watch = useCallback(
    (section: HTMLElement) => {
      observer?.observe(section)
      return () => observer?.unobserve(section)
    },
    [observer, groups],
  )
  return { active: chosen?.among === groups ? chosen.key : undefined, choose, watch }
}
