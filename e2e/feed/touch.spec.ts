import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const text of ['Sow the beans', 'Call Ben']) await writeElsewhere(page, text)
  const isReady = visitor.whenLoaded('SwipeGestures')
  await page.goto('/')
  await isReady
})

/** A finger that rests, moves sideways and lifts. */
async function touch(card: Locator, { restFor = 0, moveBy = 0 }) {
  const box = await card.boundingBox()
  if (!box) throw new Error('The card is not shown')
  const session = await card.page().context().newCDPSession(card.page())
  const [x, y] = [box.x + box.width * 0.7, box.y + box.height / 2]
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await send('touchStart', [{ x, y }])
  await card.page().waitForTimeout(restFor)
  for (let step = 1; moveBy !== 0 && step <= 8; step++) {
    await send('touchMove', [{ x: x + (moveBy * step) / 8, y }])
  }
  await send('touchEnd', [])
}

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
  await touch(cards.filter({ hasText: 'beans' }), { restFor: 900 })
  await page.getByRole('menuitem', { name: visitor.text('archive'), exact: true }).click()
  await expect(cards).toHaveText([/Ben/])
  await expect(page.locator('.lifted-card')).toBeHidden()
  await expect(page).toHaveURL(/\/$/)
})
