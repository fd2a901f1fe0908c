/*
 * Checks in a real browser that three selected days share one text and background colour, although
 * one is today and one lies in the next month.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { Calendar } from './Calendar.tsx'

test('a selected day looks selected, also when it is today or belongs to another month', async () => {
  await initTranslations()
  // Months count from 0, so 4 is May, and 1 June is an outside day in the grid of May.
  const today = new Date(2026, 4, 5)
  const days = [today, new Date(2026, 4, 12), new Date(2026, 5, 1)]
  const { container } = await render(
    <Calendar mode="multiple" selected={days} today={today} defaultMonth={today} />,
  )
  const selected = [...container.querySelectorAll('[data-selected-single="true"]')]
  expect(selected).toHaveLength(days.length)
  // The previous test may have left the pointer on a day.
  await userEvent.hover(page.getByRole('status'))
  const looks = () =>
    selected.map((day) => {
      const { backgroundColor, color } = getComputedStyle(day)
      return `${color} on ${backgroundColor}`
    })
  // Polled, because a colour may still be changing after the pointer has moved.
  await expect.poll(() => new Set(looks()).size).toBe(1)
})
