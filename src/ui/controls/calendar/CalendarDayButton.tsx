/*
 * Renders a day of the picker as a ghost icon button, focuses it when the picker marks it as
 * focused, and turns the picker's modifiers into data attributes for the styles.
 */
import { useEffect, useRef } from 'react'
import type { DayButtonProps } from 'react-day-picker'
import { Button } from '../Button.tsx'
import { classes } from '../classes.ts'

export function CalendarDayButton({ className, day, modifiers, color: _color, ...rest }: DayButtonProps) {
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (modifiers.focused) button.current?.focus()
  }, [modifiers.focused])

  // Days in a range are selected too, so `data-selected-single` has to exclude its ends and
  // middle.
  const { selected, range_start, range_end, range_middle } = modifiers
  return (
    <Button
      ref={button}
      variant="ghost"
      size="icon"
      className={classes('calendar-day', className)}
      data-day={day.date.toLocaleDateString()}
      data-selected-single={selected && !range_start && !range_end && !range_middle}
      data-range-start={range_start}
      data-range-end={range_end}
      data-range-middle={range_middle}
      {...rest}
    />
  )
}
