import type { Locator } from '@playwright/test'

/** A finger that rests, moves sideways and lifts. */
export async function touch(card: Locator, { restFor = 0, moveBy = 0 }) {
  const box = await card.boundingBox()
  if (!box) throw new Error('The card is not shown')
  const session = await card.page().context().newCDPSession(card.page())
  const [x, y] = [box.x + box.width * (moveBy > 0 ? 0.3 : 0.7), box.y + box.height / 2]
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await send('touchStart', [{ x, y }])
  await card.page().waitForTimeout(restFor)
  for (let step = 1; moveBy !== 0 && step <= 8; step++) {
    await send('touchMove', [{ x: x + (moveBy * step) / 8, y }])
  }
  await send('touchEnd', [])
}
