import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { type LegacyNote, toLegacyNote } from '../../contracts/legacyNote.ts'
import { initTranslations } from '../../texts/translations.ts'
import '../list/feed.css'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import type { Grouping } from './groupNotes.ts'
import { Timeline } from './Timeline.tsx'

beforeAll(async () => {
  await initTranslations()
})

/** Higher than the list guesses. */
const card = ({ id }: LegacyNote) => <p style={{ height: 300 }}>{id}</p>

/** One note for each day, back from the 30th of June 2024. */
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

const emptyPlace = '[data-virtual-card-mounted="false"]'

test.each([60, 2000])('among %i days a click in the strip leads to the notes of one', async (days) => {
  const { area } = await showDays(days)
  await expect.element(page.getByText(`3 of ${days}`, { exact: true })).toBeInTheDocument()
  await expect.poll(() => area.querySelector(emptyPlace)).toBeNull()
  const item = page.getByRole('button', { name: /6月5日/ })
  await item.click()
  await expect.element(page.getByText(`25 of ${days}`, { exact: true })).toBeInViewport()
  await expect.poll(() => area.querySelector(emptyPlace)).toBeNull()
  const heading = page.getByRole('heading', { name: /6月5日/ })
  const distance = () => heading.element().getBoundingClientRect().top - area.getBoundingClientRect().top
  await expect.poll(() => Math.abs(distance())).toBeLessThan(20)
  await expect.element(item).toHaveAttribute('aria-current', 'date')
  await expect.element(item).toBeInViewport()
})

test('years of days keep the page small, and the strip follows the reader to their end', async () => {
  const { area } = await showDays(2000)
  area.scrollTo({ top: area.scrollHeight, behavior: 'instant' })
  await expect.element(page.getByRole('heading', { name: /2019年 1月10日/ })).toBeInViewport()
  await expect.element(page.getByRole('button', { name: /2019年 1月12日/ })).toBeInViewport()
  expect(area.querySelectorAll('section, button').length).toBeLessThan(150)
})

test('cards stay in sight when they move to another group', async () => {
  const { area, groupBy } = await showDays(5)
  await expect.poll(() => area.querySelectorAll('[data-virtual-card-mounted="true"]').length).toBe(5)
  // The first ones on a page are always drawn at once.
  await groupBy('week')
  let hasGone = false
  const changes = new MutationObserver(() => {
    hasGone ||= area.querySelector(emptyPlace) !== null
  })
  changes.observe(area, { childList: true, subtree: true })
  await groupBy('day')
  await expect.poll(() => area.querySelectorAll('section').length).toBe(5)
  changes.disconnect()
  expect(hasGone).toBe(false)
})
