import { expect, test } from '../accounts/journey.ts'
import { holdBack } from '../feed/reading.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'

declare global {
  interface Window {
    /** The page's cumulative layout shift. */
    jumps?: number
    isSamePage?: boolean
  }
}

test('nothing moves once the page has begun to show', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  for (const note of ['Sow the #garden', 'Book the #travel/japan']) await writeElsewhere(page, note)
  await page.addInitScript(() => {
    window.jumps = 0
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) {
        if ('value' in entry && typeof entry.value === 'number')
          window.jumps = (window.jumps ?? 0) + entry.value
      }
    }).observe({ type: 'layout-shift', buffered: true })
  })
  for (const visit of ['first', 'return']) {
    await page.goto('/', { waitUntil: 'networkidle' })
    await expect(page.getByText('Sow the')).toBeVisible()
    expect(await page.evaluate(() => window.jumps), `${visit} visit`).toBe(0)
  }
})

test('a button that was moved shows in its place at once', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const settings = { hidePcEditor: true, floatingAddButtonPosition: { x: 0.5, y: 0.5 } }
  for (const [key, value] of Object.entries(settings)) await callElsewhere(page, 'config.set', { key, value })
  const button = visitor.button('new-note')
  const middle = { x: 640, y: 400 }
  await page.goto('/')
  await expect.poll(() => button.boundingBox()).toMatchObject(middle)

  const answer = await holdBack(page, /config\.get/)
  await page.reload()
  expect(await button.boundingBox()).toMatchObject(middle)
  answer.release()
})

test('theme and language change under the eyes of the user, and stay', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
  await page.evaluate(() => {
    window.isSamePage = true
  })
  const root = page.locator('html')
  await expect(root).toHaveClass(/dark/)

  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: visitor.text('theme') }).click()
  await page.getByRole('menuitemradio', { name: visitor.text('light-mode') }).click()
  await expect(root).toHaveClass(/light/)

  await visitor.openUserMenu()
  await page.getByRole('menuitem', { name: visitor.text('language') }).click()
  await page.getByRole('menuitemradio', { name: '简体中文' }).click()
  const notes = page.getByRole('link', { name: '笔记' })
  await expect(notes).toBeVisible()
  expect(await page.evaluate(() => window.isSamePage)).toBe(true)

  // Both apply on another device too.
  await expect
    .poll(async () => (await page.request.get('/trpc/config.get')).text())
    .toMatch(/"theme":"light".*"language":"zh"|"language":"zh".*"theme":"light"/)
  await page.evaluate(() => localStorage.clear())
  await page.context().clearCookies({ name: 'quenzo-language' })
  await page.reload()
  await expect(notes).toBeVisible()
  await expect(root).toHaveClass(/light/)
})
