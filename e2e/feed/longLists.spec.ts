import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { choose, holdBack, readToEnd } from './reading.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

async function writeDays(page: Page, count: number) {
  const ids: string[] = []
  for (let day = 1; day <= count; day++) ids.push(await writeElsewhere(page, `Day ${day}`))
  return ids
}

test('an old note that is unpinned comes back at its place', async ({ page, visitor }) => {
  const id = await writeElsewhere(page, 'Sow the beans')
  await callElsewhere(page, 'note.update', { id, baseVersion: 1, isTop: true })
  await writeDays(page, 90)
  await page.goto('/')
  const cards = page.getByRole('article')
  await expect(async () => {
    // The last card can be visible while the end of the list is still too far away to load more.
    await page.locator('.feed-content').evaluate((list) => list.scrollIntoView({ block: 'end' }))
    await expect(page.getByText('Day 45', { exact: true })).toBeAttached({ timeout: 300 })
  }).toPass({ intervals: [100] })
  const beans = cards.filter({ hasText: 'beans' })
  await beans.scrollIntoViewIfNeeded()
  await expect(beans).toBeInViewport()
  await choose(visitor, beans, 'cancel-top')
  await expect(cards.first()).toContainText('Day 90')
  await readToEnd(visitor, 91)
  await expect(cards.last()).toContainText('beans')
})

test('a note far down in the trash is deleted for good', async ({ page, visitor }) => {
  for (const id of await writeDays(page, 50)) await callElsewhere(page, 'note.trash', { id })
  await page.goto('/trash')
  await readToEnd(visitor, 50)
  await choose(visitor, page.getByRole('article').last(), 'delete')
  await visitor.button('delete-note-only').click()
  await expect(page.getByText(visitor.text('all-notes-have-been-loaded', { items: '49' }))).toBeVisible()
})

test('selected notes far down leave the list when they are archived, and come back to their place', async ({
  page,
  visitor,
}) => {
  await writeDays(page, 50)
  await page.goto('/')
  await readToEnd(visitor, 50)
  const card = (text: string) =>
    page.getByRole('article').filter({ has: page.getByText(text, { exact: true }) })
  await card('Day 2').scrollIntoViewIfNeeded()
  await choose(visitor, card('Day 2'), 'multiple-select')
  await page.getByRole('checkbox', { name: 'Day 3', exact: true }).click()
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await bar.getByRole('button', { name: visitor.text('archive') }).click()
  await expect(page.getByText(visitor.text('all-notes-have-been-loaded', { items: '48' }))).toBeVisible()
  await visitor.button('undo').click()
  await expect(page.getByText(visitor.text('all-notes-have-been-loaded', { items: '50' }))).toBeVisible()
  await expect(page.getByRole('article').last()).toContainText('Day 1')
})

test('a deleted tag leaves the notes far down too', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Beans #garden')
  await writeDays(page, 50)
  await page.goto('/all')
  await readToEnd(visitor, 51)
  await page.getByRole('treeitem', { name: 'garden', exact: true }).click({ button: 'right' })
  await page.getByRole('menuitem', { name: visitor.text('delete-only-tag') }).click()
  await page
    .getByRole('dialog')
    .filter({ hasText: visitor.text('delete-tag-question', { name: 'garden' }) })
    .getByRole('button', { name: visitor.text('delete-only-tag') })
    .click()
  await expect(page.getByText('Beans garden')).toBeAttached()
})

test('a save while the next notes load does not end the list there', async ({ page, visitor }) => {
  await writeDays(page, 25)
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height: 4000 })
  await writeElsewhere(page, '- [ ] call Ben')
  const nextPage = await holdBack(page, /note\.list.*cursor%22%3A%22/)
  await page.goto('/')
  await nextPage.asked
  // The list's height changes while cards mount, which would trigger a request by itself.
  await page.waitForTimeout(1200)
  await page.getByRole('checkbox').click()
  await expect(page.getByText(visitor.text('all-notes-have-been-loaded', { items: '26' }))).toBeVisible()
})

test('a kept list that does not fill the window still gets what is new', async ({ page, visitor }) => {
  await writeDays(page, 25)
  await page.goto('/')
  await expect(page.getByText('Day 25', { exact: true })).toBeVisible()
  await visitor.showSidebar()
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(page.getByRole('article')).toHaveCount(0)
  await writeElsewhere(page, 'Sow the beans')
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height: 4000 })

  const reload = await holdBack(page, /note\.list/)
  await page.goBack()
  await reload.asked
  await expect(page.getByText('Day 6', { exact: true })).toBeVisible()
  reload.release()
  await expect(page.getByText('Sow the beans')).toBeVisible()
  await readToEnd(visitor, 26)
})

test('notes that scroll in restyle themselves alone, not the whole page', async ({ page }) => {
  // A style rule that depends on everything, such as one with a bare :has(), makes the whole application slow. The number
  // of elements does not depend on the machine.
  for (let number = 1; number <= 160; number++)
    await writeElsewhere(page, `Note ${number}\n\n- water the beans\n- write to Lee #garden`)
  await page.goto('/')
  await expect(page.getByText('Note 160', { exact: true })).toBeVisible()
  await page.waitForLoadState('networkidle')
  const restyled = await countRestyled(page, async () => {
    await page.mouse.move(640, 400)
    const oldest = page.getByText('Note 1', { exact: true })
    while ((await oldest.count()) === 0) {
      await page.mouse.wheel(0, 240)
      await page.waitForTimeout(30)
    }
  })
  expect(restyled).toBeGreaterThan(0)
  expect(restyled).toBeLessThan(20_000)
})

/** Elements whose styles the browser computes during `act`. */
async function countRestyled(page: Page, act: () => Promise<void>): Promise<number> {
  const browser = page.context().browser()
  if (!browser) throw new Error('The page has no browser')
  await browser.startTracing(page, { categories: ['devtools.timeline', '-*'] })
  await act()
  const { traceEvents }: { traceEvents: { name: string; args: { elementCount?: number } }[] } = JSON.parse(
    (await browser.stopTracing()).toString(),
  )
  return traceEvents
    .filter(({ name }) => name === 'UpdateLayoutTree')
    .reduce((total, { args }) => total + (args.elementCount ?? 0), 0)
}
