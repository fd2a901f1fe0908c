import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'
import { touch } from './touch.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const text of ['Sow the beans', 'Call Ben']) await writeElsewhere(page, text)
  const isReady = visitor.whenLoaded('SwipeGestures')
  await page.goto('/')
  await isReady
})

test('a swipe uncovers two actions of a card: pin and delete', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const cards = page.getByRole('article')
  await touch(cards.filter({ hasText: 'beans' }), { moveBy: -140 })
  await page.getByRole('button', { name: visitor.text('top'), exact: true }).click()
  await expect(cards.first()).toContainText('beans')

  await touch(cards.filter({ hasText: 'Ben' }), { moveBy: -140 })
  await page.getByRole('button', { name: visitor.text('delete'), exact: true }).click()
  await expect(cards).toHaveText([/beans/])
})

test('a tap that hides the actions of a card opens nothing', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await writeElsewhere(page, `# On gardens\n\n${'Sow the beans. '.repeat(200)}`)
  const isReady = visitor.whenLoaded('SwipeGestures')
  await page.reload()
  await isReady
  const card = page.getByRole('article').filter({ hasText: 'On gardens' })
  const pin = page.getByRole('button', { name: visitor.text('top'), exact: true })
  await touch(card, { moveBy: -140 })
  await expect(pin).toBeVisible()
  await touch(card, {})
  await expect(pin).toBeHidden()
  await page.waitForTimeout(500)
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('a long press lifts a card and opens its menu, and no note', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const cards = page.getByRole('article')
  await touch(cards.filter({ hasText: 'Ben' }), { restFor: 900 })
  await page.getByRole('menuitem', { name: visitor.text('comment'), exact: true }).click()
  await expect(page.getByRole('textbox', { name: visitor.text('comment') })).toBeFocused()
  await expect(page.locator('.lifted-card')).toBeHidden()

  await touch(cards.filter({ hasText: 'beans' }), { restFor: 900 })
  await page.getByRole('menuitem', { name: visitor.text('archive'), exact: true }).click()
  await expect(cards).toHaveText([/Ben/])
  await expect(page.locator('.lifted-card')).toBeHidden()
  await expect(page).toHaveURL(/\/$/)
})
