import { observer } from 'mobx-react-lite'
import { type ReactNode, useCallback, useEffect, useMemo, useRef } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { dateLocale } from '../../stores/time/dateLocale.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { CardSlots } from '../slots/CardSlots.tsx'
import { useCardField } from '../slots/useCardField.ts'
import { groupKeeper } from './groupKeeper.ts'
import { groupLabel } from './groupLabel.ts'
import type { Grouping } from './groupNotes.ts'
import { scrollToGroup } from './scrollToGroup.ts'
import { TimelineNavigator } from './TimelineNavigator.tsx'
import { headingHeight, TimelineSection } from './TimelineSection.tsx'
import { useActiveGroup } from './useActiveGroup.ts'
import { useNavigatorPlace } from './useNavigatorPlace.ts'
import './timeline.css'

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
