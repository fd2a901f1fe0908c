import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { changeElsewhere, writeElsewhere } from '../notes/writing.ts'

const cardOf = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('tasks are ticked in two cards at once, and take nothing away that was written elsewhere', async ({
  page,
}) => {
  const shop = await writeElsewhere(page, 'Shop\n\n- [ ] bread\n- [ ] milk')
  await writeElsewhere(page, 'Garden\n\n- [ ] beans')
  await page.goto('/')
  await expect(cardOf(page, 'Shop')).toBeVisible()
  await changeElsewhere(page, { id: shop, content: 'Shop before noon\n\n- [ ] oil\n- [ ] bread\n- [ ] milk' })

  await cardOf(page, 'Shop').getByRole('checkbox', { name: 'milk' }).click()
  await cardOf(page, 'Garden').getByRole('checkbox', { name: 'beans' }).click()
  await expect(cardOf(page, 'Shop')).toContainText('before noon')
  await expect(cardOf(page, 'Shop').getByRole('checkbox', { checked: true })).toHaveAccessibleName('milk')
  await page.reload()
  await expect(cardOf(page, 'Shop before noon').getByRole('checkbox')).toHaveCount(3)
  await expect(cardOf(page, 'Shop').getByRole('checkbox', { checked: true })).toHaveAccessibleName('milk')
  await expect(cardOf(page, 'Garden').getByRole('checkbox')).toBeChecked()
})

for (const height of [420, 3000]) {
  test(`a list is read to its end in a window of ${height} pixels`, async ({ page, visitor }) => {
    const count = 75
    for (let day = 1; day <= count; day += 1) await writeElsewhere(page, `Day ${day}`)
    await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height })
    await page.goto('/')
    const end = page.getByText(visitor.text('all-notes-have-been-loaded', { items: String(count) }))
    await expect(cardOf(page, `Day ${count}`)).toBeVisible()
    await page.getByText(`Day ${count}`).hover()
    await expect(async () => {
      await page.mouse.wheel(0, 2000)
      await expect(end).toBeInViewport({ timeout: 200 })
    }).toPass()
    await expect(page.getByText('Day 1', { exact: true })).toBeInViewport()
  })
}

test('a tag in a note leads to all notes below it, and is marked beside them', async ({ page, visitor }) => {
  await writeElsewhere(page, 'Beans #home/garden')
  await writeElsewhere(page, 'Roses #home/garden/roses')
  await writeElsewhere(page, 'Broom #home')
  await page.goto('/')
  await cardOf(page, 'Beans').getByRole('link', { name: '#home/garden' }).click()
  await expect(cardOf(page, 'Broom')).toBeHidden()
  await expect(cardOf(page, 'Beans')).toBeVisible()
  await expect(cardOf(page, 'Roses')).toBeVisible()
  await visitor.showSidebar()
  await expect(page.getByRole('treeitem', { name: 'garden', exact: true })).toHaveAttribute(
    'aria-selected',
    'true',
  )
})
