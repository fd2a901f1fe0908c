import './listTools.css'
import { observer } from 'mobx-react-lite'
import { type ReactElement, type ReactNode, type RefObject, useState } from 'react'
import { listFilter } from '../../stores/notes/listFilter.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Calendar } from '../../ui/controls/calendar/Calendar.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { BackAwareSelect, type SelectOption } from '../../ui/controls/fields/Select.tsx'
import { BackAwarePopover, Popover, PopoverContent } from '../../ui/controls/floating/Popover.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { choicesOf, type FilterChoices, toListFilter } from './noteFilter.ts'
import { TagSelect } from './TagSelect.tsx'

interface NoteFilterPopoverProps {
  /** Square corners, for the search pill around it. */
  embedded?: boolean
  trigger?: ReactElement
  /** Positions a popover without a trigger. */
  anchor?: RefObject<HTMLElement | null>
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
}

/** Narrows the lists of notes. */
export const NoteFilterPopover = observer(function NoteFilterPopover(props: NoteFilterPopoverProps) {
  const { embedded = false, trigger, anchor, isOpen, onOpenChange } = props
  const { t } = useTranslation()
  const [isOpenItself, setOpenItself] = useState(false)
  function setOpen(open: boolean) {
    setOpenItself(open)
    onOpenChange?.(open)
  }

  const content = <NoteFilterForm onClose={() => setOpen(false)} />
  const popover = { align: 'start', className: 'filter-popover', 'aria-label': t('filter') } as const
  if (anchor) {
    return (
      <Popover open={isOpen} onOpenChange={setOpen}>
        <PopoverContent anchor={anchor} {...popover} align="end">
          {content}
        </PopoverContent>
      </Popover>
    )
  }
  const isFiltered = listFilter.get() !== null
  return (
    <BackAwarePopover
      isOpen={isOpen ?? isOpenItself}
      onOpenChange={setOpen}
      trigger={
        trigger ?? (
          <Button
            size="icon"
            variant="ghost"
            data-filtered={isFiltered || undefined}
            className={classes(embedded && 'rounded-none', isFiltered && 'text-primary-text')}
            aria-label={t(isFiltered ? 'filter-active' : 'filter')}
          >
            <Icon icon="solar:filter-bold" width={18} />
          </Button>
        )
      }
      {...popover}
    >
      {content}
    </BackAwarePopover>
  )
})

/** Starts with the conditions that hold whenever the popover opens. */
const NoteFilterForm = observer(function NoteFilterForm({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const store = RootStore.Get(QuenzoStore)
  const [choices, setChoices] = useState(() => choicesOf(listFilter.get()))
  const change = (changed: Partial<FilterChoices>) => setChoices({ ...choices, ...changed })
  const tags = store.tagList.value?.falttenTags ?? []
  const tagId = tags.find(({ metadata }) => metadata.path === choices.tagPath)?.id ?? null

  function apply() {
    listFilter.set(toListFilter(choices))
    onClose()
  }

  function reset() {
    listFilter.set(null)
    onClose()
  }

  return (
    <>
      <DateRange range={choices.range} onChange={(range) => change({ range })} />
      <Section icon="fluent:tag-search-24-regular" label={t('tag-status')}>
        <BackAwareSelect
          aria-label={t('tag-status')}
          placeholder={t('select-tag-status')}
          value={choices.tagStatus}
          onValueChange={(tagStatus) => change({ tagStatus })}
          options={
            [
              { value: 'all', label: t('all'), icon: <Icon icon="solar:notes-bold" width={18} /> },
              { value: 'with', label: t('with-tags'), icon: <Icon icon="lucide:tags" width={18} /> },
              {
                value: 'without',
                label: t('without-tags'),
                icon: <Icon icon="majesticons:tag-off-line" width={18} />,
              },
            ] satisfies SelectOption<FilterChoices['tagStatus']>[]
          }
        />
      </Section>
      {choices.tagStatus === 'with' && (
        <TagSelect
          selectedTag={tagId}
          onSelectionChange={(chosen) =>
            change({ tagPath: tags.find(({ id }) => id === chosen)?.metadata.path ?? null })
          }
        />
      )}
      <Section icon="solar:global-linear" label={t('share-status')}>
        <BackAwareSelect
          aria-label={t('share-status')}
          value={choices.share}
          onValueChange={(share) => change({ share })}
          options={
            [
              { value: 'all', label: t('all') },
              { value: 'public', label: t('public'), icon: <Icon icon="solar:global-linear" width={18} /> },
              {
                value: 'private',
                label: t('not-public'),
                icon: <Icon icon="solar:lock-password-bold" width={18} />,
              },
            ] satisfies SelectOption<FilterChoices['share']>[]
          }
        />
      </Section>
      <fieldset className="filter-section">
        <legend className="filter-label">
          <Icon icon="material-symbols:conditions" width={18} />
          {t('additional-conditions')}
        </legend>
        {conditions.map(({ value, label }) => (
          <label key={value} className="filter-condition">
            <input
              type="radio"
              name="note-filter-condition"
              checked={choices.condition === value}
              onChange={() => change({ condition: value })}
            />
            {t(label)}
          </label>
        ))}
      </fieldset>
      <div className="filter-actions">
        <Button variant="primary" startContent={<Icon icon="solar:filter-bold" width={18} />} onClick={apply}>
          {t('apply-filter')}
        </Button>
        <Button startContent={<Icon icon="fluent:arrow-reset-20-filled" width={18} />} onClick={reset}>
          {t('reset')}
        </Button>
      </div>
    </>
  )
})

const conditions = [
  { value: '', label: 'no-condition' },
  { value: 'hasLink', label: 'has-link' },
  { value: 'hasFile', label: 'has-file' },
  { value: 'hasTodo', label: 'has-todo' },
] satisfies { value: FilterChoices['condition']; label: string }[]

interface SectionProps {
  icon: string
  label: string
  children: ReactNode
}

const Section = ({ icon, label, children }: SectionProps) => (
  <div className="filter-section">
    <span className="filter-label">
      <Icon icon={icon} width={18} />
      {label}
    </span>
    {children}
  </div>
)

interface DateRangeProps {
  range: FilterChoices['range']
  onChange: (range: FilterChoices['range']) => void
}

function DateRange({ range: { from, to }, onChange }: DateRangeProps) {
  const { t } = useTranslation()
  return (
    <Section icon="solar:sort-by-time-broken" label={t('time-range')}>
      <BackAwarePopover
        align="start"
        aria-label={t('time-range')}
        trigger={
          <button type="button" className="field-frame filter-range">
            <span>{from ? formatDigits(from) : t('start-date')}</span>
            <span className="text-muted">{t('to')}</span>
            <span>{to ? formatDigits(to) : t('end-date')}</span>
          </button>
        }
      >
        <Calendar
          mode="range"
          captionLayout="dropdown"
          // Otherwise a second click on the same day would clear the range.
          required
          selected={{ from, to }}
          defaultMonth={to ?? from}
          onSelect={onChange}
        />
      </BackAwarePopover>
    </Section>
  )
}
