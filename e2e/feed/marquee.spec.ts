import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'
import { choose, readToEnd } from './reading.ts'

// Here the list is narrower than its page, with room on both sides.
test.use({ viewport: { width: 1920, height: 800 } })

test('a rectangle selects more than a hundred notes, which are archived together', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  for (let day = 1; day <= 120; day++) await writeElsewhere(page, `Day ${day}`)
  await page.goto('/')
  await readToEnd(visitor, 120)
  const lastCard = page.getByRole('article').last()
  await choose(visitor, lastCard, 'multiple-select')

  // From below the last card up to the first; near the edge the list scrolls by itself.
  const last = await lastCard.boundingBox()
  if (!last) throw new Error('The last card is not shown')
  await page.mouse.move(last.x + last.width / 2, last.y + last.height + 12)
  await page.mouse.down()
  await page.mouse.move(last.x - 40, 70, { steps: 5 })
  const bar = page.getByRole('region', { name: visitor.text('multiple-select') })
  await expect(bar.getByRole('status')).toHaveText('120')
  // It lies between the pointer and the place where it began, which has scrolled away.
  const rectangle = await page.locator('.selection-rectangle').boundingBox()
  expect(rectangle?.x).toBeCloseTo(last.x - 40, 0)
  expect(rectangle?.y).toBeCloseTo(70, 0)
  expect(rectangle?.width).toBeCloseTo(last.width / 2 + 40, 0)
  expect(rectangle?.height).toBeGreaterThan(2000)
  await page.mouse.up()
  await expect(bar.getByRole('status')).toHaveText('120')

  await bar.getByRole('button', { name: visitor.text('archive') }).click()
  await expect(page.getByRole('article')).toHaveCount(0)
  await page.goto('/archived')
  await readToEnd(visitor, 120)
})

test.describe('from right to left', () => {
  test.use({ language: 'ar' })

  test('a rectangle selects the cards that it touches', async ({ page, visitor, account }) => {
    await visitor.register(account)
    for (const note of ['one', 'two', 'three', 'four']) await writeElsewhere(page, note)
    await page.goto('/')
    await choose(visitor, page.getByRole('article').filter({ hasText: 'four' }), 'multiple-select')
    const below = await page.getByRole('checkbox', { name: 'two' }).boundingBox()
    if (!below) throw new Error('The card is not shown')
    await page.mouse.move(below.x + 40, below.y + below.height + 60)
    await page.mouse.down()
    await page.mouse.move(below.x + 60, below.y + 10, { steps: 5 })
    await page.mouse.up()
    await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2)
    await expect(page.getByRole('checkbox', { name: 'two' })).toBeChecked()
  })
})
