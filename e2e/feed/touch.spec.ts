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
