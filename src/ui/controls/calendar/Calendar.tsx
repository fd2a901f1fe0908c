/*
 * Wraps `DayPicker` with the app's own buttons, arrows, date texts and translated labels.
 * `Calendar` merges a caller's `formatters`, `labels` and `components` over its defaults one by
 * one, while the remaining props are spread last and replace what is set before them. The picker
 * creates the navigation buttons itself, so their variant reaches them through a context.
 */
import { type ComponentProps, createContext, use, useEffect, useRef } from 'react'
import { type ChevronProps, type DayButtonProps, DayPicker, type WeekNumberProps } from 'react-day-picker'
import { inlineSign } from '../../../platform/inlinePosition.ts'
import { type DateStyle, formatDay } from '../../../texts/dates/formatDay.ts'
import { weekStart } from '../../../texts/dates/weekStart.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { Button, type ButtonProps } from '../buttons/Button.tsx'
import { classes } from '../classes.ts'

/**
 * `day` and `color` are taken out of the props so that they do not end up on the button element.
 */
export function CalendarDayButton({ className, day, modifiers, color: _color, ...rest }: DayButtonProps) {
  const button = useRef<HTMLButtonElement>(null)
  // The picker only marks the day that should have the focus, for example after an arrow key, and
  // the button has to take it itself.
  useEffect(() => {
    if (modifiers.focused) button.current?.focus()
  }, [modifiers.focused])

  // The days of a range are selected too. The first one has both `selected` and `range_start`, so
  // it gets `data-range-start`, and its `data-selected-single` is false.
  const { selected, range_start, range_end, range_middle } = modifiers
  return (
    <Button
      ref={button}
      variant="ghost"
      size="icon"
      className={classes('calendar-day', className)}
      data-selected-single={selected && !range_start && !range_end && !range_middle}
      data-range-start={range_start}
      data-range-end={range_end}
      data-range-middle={range_middle}
      {...rest}
    />
  )
}

type CalendarProps = ComponentProps<typeof DayPicker> & {
  /** The variant of the buttons that change the month. */
  buttonVariant?: ButtonProps['variant']
}

const NavigationVariant = createContext<ButtonProps['variant']>('ghost')

/**
 * The variant and size come after the props, so they win over what the picker passes.
 */
const NavigationButton = (props: ComponentProps<'button'>) => (
  <Button {...props} variant={use(NavigationVariant)} size="icon" />
)

function Chevron({ orientation, className }: ChevronProps) {
  // The styles turn all arrows from right to left, and the calendar has turned these already.
  const turned = inlineSign() < 0 ? { left: 'right', right: 'left' } : { left: 'left', right: 'right' }
  // If `inlineSign()` is negative, "left" gives `chevron-right`. An orientation of up, down or
  // none gives `chevron-down`.
  const side = orientation === 'left' || orientation === 'right' ? turned[orientation] : 'down'
  return <IconlyFlatIcon name={`chevron-${side}`} width={16} className={className} />
}

const WeekNumber = ({ week: _week, children, ...rest }: WeekNumberProps) => (
  <th {...rest}>
    <span className="calendar-week-number">{children}</span>
  </th>
)

/**
 * Defined once outside `Calendar`: a component created during a render would be a new type each
 * time, and React would mount its elements anew and lose their focus.
 */
const ownComponents = {
  Chevron,
  DayButton: CalendarDayButton,
  NextMonthButton: NavigationButton,
  PreviousMonthButton: NavigationButton,
  WeekNumber,
}

/** Import it on demand: it comes with the date library. */
export function Calendar({
  className,
  showOutsideDays = true,
  captionLayout = 'label',
  buttonVariant = 'ghost',
  formatters,
  labels,
  components,
  ...rest
}: CalendarProps) {
  const { t } = useTranslation()
  // Fixes the style and answers a function of the date alone, so further arguments from the picker
  // are ignored.
  const inWords = (style: DateStyle) => (date: Date) => formatDay(date, style)
  return (
    <NavigationVariant value={buttonVariant}>
      <DayPicker
        data-slot="calendar"
        className={classes('calendar', className)}
        showOutsideDays={showOutsideDays}
        captionLayout={captionLayout}
        reverseYears
        weekStartsOn={weekStart()}
        dir={document.documentElement.dir}
        formatters={{
          formatCaption: inWords('monthOfYear'),
          formatWeekdayName: inWords('narrowWeekday'),
          formatMonthDropdown: inWords('shortMonth'),
          ...formatters,
        }}
        labels={{
          labelDayButton: inWords('fullDay'),
          labelGrid: inWords('monthOfYear'),
          labelWeekday: inWords('weekday'),
          labelNext: () => t('next-month'),
          labelPrevious: () => t('previous-month'),
          labelMonthDropdown: () => t('select-month'),
          labelYearDropdown: () => t('select-year'),
          ...labels,
        }}
        components={{ ...ownComponents, ...components }}
        {...rest}
      />
    </NavigationVariant>
  )
}
