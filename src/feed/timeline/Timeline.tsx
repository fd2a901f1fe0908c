import { observer } from 'mobx-react-lite'
import { type ReactNode, useMemo } from 'react'
import { useTranslation } from 'react-i18next'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { dateLocale } from '../../startup/stores/time/dateLocale.ts'
import { CardSlots } from '../slots/CardSlots.tsx'
import { useCardField } from '../slots/useCardField.ts'
import { groupLabel } from './groupLabel.ts'
import { type Grouping, groupNotes } from './groupNotes.ts'
import { TimelineNavigator } from './TimelineNavigator.tsx'
import { headingHeight, TimelineSection } from './TimelineSection.tsx'
import { useNavigatorPlace } from './useNavigatorPlace.ts'
import './timeline.css'

interface TimelineProps {
  notes: readonly LegacyNote[]
  grouping: Grouping
  sortField: 'createdAt' | 'updatedAt'
  gap: number
  hasNavigator: boolean
  card: (note: LegacyNote) => ReactNode
}

/** One column of notes, grouped by day or week. */
export const Timeline = observer(function Timeline(props: TimelineProps) {
  const { notes, grouping, sortField, gap, hasNavigator, card } = props
  const { t } = useTranslation()
  const { library: locale } = dateLocale.get()
  const groups = useMemo(
    () =>
      groupNotes(notes, { grouping, sortField, locale }).map((group) => ({
        ...group,
        label: groupLabel(group.key, grouping, t),
      })),
    [notes, grouping, sortField, locale, t],
  )
  const groupedNotes = useMemo(() => groups.map((group) => group.notes), [groups])
  const field = useCardField(groupedNotes, { columns: 1, gap, lead: headingHeight })
  const isNavigated = hasNavigator && groups.length > 1
  const place = useNavigatorPlace(field.attributes.ref, isNavigated)

  return (
    <div className="timeline" data-navigator-placement={isNavigated ? place : undefined}>
      {isNavigated && <TimelineNavigator groups={groups} label={`${t('timeline')} · ${t('quick-select')}`} />}
      <div {...field.attributes}>
        {groups.map(({ key, label, notes }, index) => {
          const group = field.groups[index]
          return (
            <TimelineSection
              key={key}
              day={key}
              label={label}
              count={notes.length}
              height={group?.height ?? 0}
            >
              {group?.near.length ? <CardSlots field={field} group={group} card={card} /> : undefined}
            </TimelineSection>
          )
        })}
      </div>
    </div>
  )
})
