import { useState } from 'react'
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { initTranslations } from '../../texts/translations.ts'
import '../list/feed.css'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import type { Grouping } from './groupNotes.ts'
import { Timeline } from './Timeline.tsx'

beforeAll(async () => {
  await initTranslations()
})

/** Higher than the estimate. */
const card = ({ id }: LegacyNote) => <p style={{ height: 300 }}>{id}</p>

/** Renders one note per day, backwards from 30 June 2024. */
async function showDays(days: number) {
  await page.viewport(1000, 700)
  const notes = Array.from({ length: days }, (_, index) => {
    const time = new Date(2024, 5, 30 - index)
    return toLegacyNote({ id: `${index} of ${days}`, createdAt: time, updatedAt: time })
  })
  const timeline = (grouping: Grouping) => (
    <ScrollArea className="h-[600px] px-8 [--card-gap:8px]">
      <Timeline notes={notes} grouping={grouping} sortField="createdAt" gap={8} hasNavigator card={card} />
    </ScrollArea>
  )
  const { container, rerender } = await render(timeline('day'))
  const area = container.querySelector('.scroll-area')
  if (!area) throw new Error('The list is not there')
  return { area, groupBy: (grouping: Grouping) => rerender(timeline(grouping)) }
}

test.each([60, 2000])('among %i days, a click in the navigator scrolls to one', async (days) => {
  const { area } = await showDays(days)
  await expect.element(page.getByText(`3 of ${days}`, { exact: true })).toBeInTheDocument()
  const item = page.getByRole('button', { name: /June 5,/ })
  await item.click()
  await expect.element(page.getByText(`25 of ${days}`, { exact: true })).toBeInViewport()
  const heading = page.getByRole('heading', { name: /June 5,/ })
  const distance = () => heading.element().getBoundingClientRect().top - area.getBoundingClientRect().top
  await expect.poll(() => Math.abs(distance())).toBeLessThan(20)
  await expect.element(item).toHaveAttribute('aria-current', 'date')
  await expect.element(item).toBeInViewport()
})

test('a clicked day stays active, also where it cannot scroll to the top, until the reader scrolls', async () => {
  const { area } = await showDays(5)
  const last = page.getByRole('button', { name: /June 26,/ })
  await last.click()
  await expect.poll(() => area.scrollHeight - area.clientHeight - area.scrollTop).toBeLessThan(2)
  for (let frame = 0; frame < 10; frame++) await new Promise(requestAnimationFrame)
  await expect.element(last).toHaveAttribute('aria-current', 'date')

  area.dispatchEvent(new WheelEvent('wheel', { bubbles: true }))
  area.scrollTo({ top: 0, behavior: 'instant' })
  const first = page.getByRole('button', { name: /June 30,/ })
  await expect.element(first).toHaveAttribute('aria-current', 'date')
})

test('years of days keep the page small, and the navigator follows the reader to their end', async () => {
  const { area } = await showDays(2000)
  area.scrollTo({ top: area.scrollHeight, behavior: 'instant' })
  await expect.element(page.getByRole('heading', { name: /January 10, 2019/ })).toBeInViewport()
  await expect.element(page.getByRole('button', { name: /January 12, 2019/ })).toBeInViewport()
  expect(area.querySelectorAll('section, button').length).toBeLessThan(150)
})

test('"Today" becomes "Yesterday" while the page is open over midnight', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now: new Date(2024, 5, 30, 23, 59) })
  onTestFinished(() => void vi.useRealTimers())
  const { area } = await showDays(3)
  const heading = () => area.querySelector('h2')?.textContent
  expect(heading()).toContain('Today')
  vi.advanceTimersByTime(60_000)
  await expect.poll(heading).toContain('Yesterday')
})

const pageLength = 10
const dayNote = (day: number, isTop = false) => {
  const time = new Date(2024, 5, 30 - day)
  return toLegacyNote({ id: `Day ${day}`, createdAt: time, updatedAt: time, isTop })
}

/** One note per day, which load page by page, and an old one that is pinned and long. */
function Account() {
  const [pages, setPages] = useState(1)
  const days = Array.from({ length: pages * pageLength }, (_, day) => dayNote(day))
  return (
    <ScrollArea className="h-[600px] px-8 [--card-gap:8px]" onBottom={() => setPages(pages + 1)}>
      <Timeline
        notes={[dayNote(900, true), ...days]}
        grouping="day"
        sortField="createdAt"
        gap={8}
        hasMore
        hasNavigator={false}
        card={({ id, isTop }) => <p style={{ height: isTop ? 3000 : 300 }}>{id}</p>}
      />
    </ScrollArea>
  )
}

test('who reads to the end loads one more page, not the whole account', async () => {
  await page.viewport(1000, 700)
  const { container } = await render(<Account />)
  await expect.element(page.getByText('Day 0')).toBeInViewport()
  const area = container.querySelector('.scroll-area')
  const height = () => area?.scrollHeight ?? 0
  area?.scrollTo({ top: height(), behavior: 'instant' })
  await expect.poll(height).toBeGreaterThan(2 * pageLength * 300)
  await new Promise((resolve) => setTimeout(resolve, 1500))
  expect(height()).toBeLessThan(3 * pageLength * 300)
})

test('cards stay mounted when they move to another group', async () => {
  const { area, groupBy } = await showDays(5)
  const cards = () => area.querySelectorAll('[data-virtual-card-mounted="true"]').length
  await expect.poll(cards).toBe(5)
  const counts: number[] = []
  const changes = new MutationObserver(() => counts.push(cards()))
  changes.observe(area, { childList: true, subtree: true })
  await groupBy('week')
  await expect.poll(() => area.querySelectorAll('section').length).toBeLessThan(5)
  changes.disconnect()
  expect(Math.min(...counts)).toBe(5)
})
