import { expect, test } from '../accounts/journey.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { holdBack } from './reading.ts'
import { touch } from './touch.ts'

test('older notes are reviewed until none is left', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await writeElsewhere(page, 'From today')
  for (const text of ['Sow the beans', 'Call Ben', 'Mend the roof', 'Buy a lamp']) {
    const id = await writeElsewhere(page, text)
    const yesterday = new Date(Date.now() - 24 * 60 * 60_000).toISOString()
    await callElsewhere(page, 'note.update', { id, baseVersion: 1, createdAt: yesterday })
  }
  await page.goto('/')
  await visitor.openUserMenu()
  await page.getByText(visitor.text('daily-review'), { exact: true }).click()

  const cards = page.getByRole('region', { name: visitor.text('daily-review') })
  const top = cards.locator('.card-stack-card:not([inert])')
  const first = (await top.getByRole('article').textContent()) ?? ''
  await cards.focus()
  await page.keyboard.press('ArrowRight')
  await expect(top).not.toHaveText(first)
  const archived =
    ((await top.getByRole('article').textContent()) ?? '').match(/beans|Ben|roof|lamp/)?.[0] ?? ''
  await page
    .locator('.review-actions')
    .getByRole('button', { name: visitor.text('archive') })
    .click()
  await expect(cards.getByText(archived)).toHaveCount(0)
  // For good: nothing may ask for the note afterwards, which would be an error in the console.
  await visitor.button('delete-permanently').click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('delete-permanently') })
    .click()
  await expect(cards.getByRole('article')).toHaveCount(2)
  for (const left of [1, 0]) {
    await visitor.button('reviewed').click()
    await expect(cards.getByRole('article')).toHaveCount(left)
  }
  await expect(page.getByText(visitor.text('congratulations-youve-reviewed-everything-today'))).toBeVisible()

  await page.reload()
  await expect(page.getByText(visitor.text('congratulations-youve-reviewed-everything-today'))).toBeVisible()
  await page.goto('/archived')
  await expect(page.getByRole('article')).toContainText([archived])
})

test('people who have turned on archive that card, too, and keep the next when the first one leaves', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  for (const text of ['Sow the beans', 'Call Ben', 'Mend the roof', 'Buy a lamp'])
    await writeElsewhere(page, text)
  await page.goto('/review')
  await visitor.button('random-mode').click()
  const cards = page.getByRole('region', { name: visitor.text('daily-review') })
  const top = cards.locator('.card-stack-card:not([inert])').getByRole('paragraph')
  const first = (await top.textContent()) ?? ''
  const archiving = await holdBack(page, /note\.archive/)
  const archive = page.locator('.review-actions').getByRole('button', { name: visitor.text('archive') })
  await archive.click()
  await archiving.asked
  await cards.focus()
  await page.keyboard.press('ArrowRight')
  await expect(top).not.toHaveText(first)
  const second = (await top.textContent()) ?? ''
  await archive.click()
  await expect(top).not.toHaveText(second)
  const third = (await top.textContent()) ?? ''
  archiving.release()
  await expect(cards.getByRole('article')).toHaveCount(2)
  await expect(top).toHaveText(third)
})

test('a note opens for changes before the service has answered', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/review')
  await visitor.button('random-mode').click()
  await expect(page.getByRole('article')).toContainText('beans')
  const loading = await holdBack(page, /note\.get/)
  await page
    .locator('.review-actions')
    .getByRole('button', { name: visitor.text('edit') })
    .click()
  await loading.asked
  await expect(page.getByRole('dialog').getByText('Sow the beans')).toBeVisible()
  loading.release()
})

test('a long card is read and turned by keyboard', async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const place of ['garden', 'roof', 'cellar'])
    await writeElsewhere(page, `${`Look after the ${place}.\n\n`.repeat(60)}`)
  await page.goto('/review')
  await visitor.button('random-mode').click()
  const cards = page.getByRole('region', { name: visitor.text('daily-review') })
  const top = cards.locator('.card-stack-card:not([inert])')
  await cards.focus()
  await page.keyboard.press('Tab')
  await page.keyboard.press('End')
  await expect.poll(() => top.evaluate((card) => card.scrollTop)).toBeGreaterThan(100)
  const seen = new Set([await top.textContent()])
  for (const _ of [1, 2]) {
    await page.keyboard.press('ArrowRight')
    seen.add(await top.textContent())
  }
  expect(seen.size).toBe(3)
})

test('a swipe back shows the card before, and no sidebar', { tag: '@phone-only' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  for (const text of ['Sow the beans', 'Call Ben']) await writeElsewhere(page, text)
  await page.goto('/review')
  await visitor.button('random-mode').click()
  const top = page.locator('.card-stack-card:not([inert])')
  // The card also says how many seconds ago it was written.
  const first = (await top.getByRole('paragraph').textContent()) ?? ''
  await touch(top, { moveBy: -200 })
  await expect(top).not.toContainText(first)
  await touch(top, { moveBy: 200 })
  await expect(top).toContainText(first)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
