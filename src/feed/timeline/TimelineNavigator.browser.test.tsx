import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../shell/styles.css'
import { initTranslations } from '../../startup/boot/translations.ts'
import { ScrollArea } from '../ScrollArea.tsx'
import { TimelineNavigator } from './TimelineNavigator.tsx'
import { TimelineSection } from './TimelineSection.tsx'
import './timeline.css'

beforeAll(async () => {
  await initTranslations()
})

const groups = Array.from({ length: 60 }, (_, index) => ({
  key: new Date(Date.UTC(2024, 5, 30 - index)).toISOString().slice(0, 10),
  label: `Day ${index}`,
}))

test('a click in the strip leads to the notes of that day', async () => {
  await page.viewport(1000, 700)
  const { container } = await render(
    <ScrollArea className="h-[600px]">
      <div className="timeline">
        <TimelineNavigator groups={groups} label="Days" />
        {groups.map(({ key, label }) => (
          <TimelineSection key={key} day={key} label={label} count={1} height={300} />
        ))}
      </div>
    </ScrollArea>,
  )
  const area = container.querySelector('.scroll-area')
  const heading = page.getByRole('heading', { name: 'Day 25 1' })
  const isAtTop = () =>
    Math.abs(
      (heading.element().getBoundingClientRect().top ?? 0) - (area?.getBoundingClientRect().top ?? 0),
    ) < 20
  const item = page.getByRole('button', { name: 'Day 25' })
  await item.click()
  await expect.poll(isAtTop).toBe(true)
  await expect.element(item).toHaveAttribute('aria-current', 'date')
  await expect.element(item).toBeInViewport()
})
