import type { Route } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { callElsewhere } from '../notes/writing.ts'
import { sandboxNotice, test } from './appOwner.ts'

// The browser logs the refusals that follow the removal.
test.use({
  expectedErrors: [new RegExp(`${sandboxNotice.source}|appContribution|app-runtime|extensions.data|500`)],
})

test('Apps stand in the sidebar where people put them, and leave it when they are removed @phone', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const { installationId } = await apps.installSample('habits')
  await apps.installHostileView('moved', '<html><body>Beans</body></html>')
  const sidebar = page.getByRole('navigation', { name: visitor.text('sidebar-customization') })
  const names = () => sidebar.getByRole('link').allTextContents()
  const button = (key: string, name: string) =>
    page.getByRole('button', { name: visitor.text(key, { name }), exact: true })
  const center = sidebar.getByRole('button', { name: visitor.text('app-center'), exact: true })

  await page.goto('/')
  await visitor.showSidebar()
  await expect.poll(names).toEqual([...(await builtIn()), 'Habits', 'Beans'])

  const handle = page.getByRole('button', { name: `Habits · ${visitor.text('drag-to-reorder')}` })
  for (let step = 0; step < 4; step++) await handle.press('ArrowUp')
  const arranged = (await names()).filter((name) => name !== 'Beans')
  expect(arranged.indexOf('Habits')).toBe(arranged.length - 5)
  await button('move-to-app-center', 'Beans').click()
  await expect(center).toBeVisible()
  await expect.poll(names).toEqual(arranged)

  // The rows are there before the service has been asked, and stay when it never answers.
  await page.route('**/trpc/**appContribution**', () => {})
  await page.reload()
  await visitor.showSidebar()
  await expect.poll(names).toEqual(arranged)
  await center.click()
  await expect(page.getByRole('link', { name: 'Beans' })).toBeVisible()
  const place = await sidebar.getByRole('link', { name: 'Habits' }).boundingBox()
  await page.unrouteAll()
  await page.reload()
  await visitor.showSidebar()
  await center.click()
  expect(await names()).toEqual(arranged)
  expect(await sidebar.getByRole('link', { name: 'Habits' }).boundingBox()).toEqual(place)

  await page.getByRole('link', { name: 'Beans' }).click()
  await expect(page.locator('iframe').contentFrame().getByText('Beans')).toBeVisible()
  await visitor.showSidebar()
  await center.click()
  // The saved move brings a new list of Apps, which would otherwise miss the one that is removed next.
  const isSaved = page.waitForResponse(/appContribution\.list/)
  await button('move-back-to-sidebar', 'Beans').click()
  await isSaved
  await expect(center).toBeHidden()
  await expect.poll(names).toEqual([...arranged, 'Beans'])

  await apps.uninstall(installationId)
  await sidebar.getByRole('link', { name: 'Habits' }).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await visitor.showSidebar()
  await expect.poll(names).toEqual([...arranged.filter((name) => name !== 'Habits'), 'Beans'])

  async function builtIn() {
    await expect(sidebar.getByRole('link', { name: 'Beans' })).toBeVisible()
    return (await names()).slice(0, -2)
  }
})

test('the guide points at the newest App, however far down it stands @phone', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const surfaces = ['sidebar']
  for (const name of ['one', 'two', 'three', 'four', 'five', 'six', 'seven'])
    await apps.installHostileView(`${name}-${account.email.slice(0, 8)}`, '<html></html>', surfaces)
  await apps.installSample('habits')
  if (!visitor.isOnPhone) await page.setViewportSize({ width: 844, height: 390 })
  const request = JSON.stringify({ appName: 'Habits', location: 'sidebar' })
  await page.addInitScript(
    (stored) => sessionStorage.setItem('quenzo:pending-app-discovery', stored),
    request,
  )
  await page.goto('/')
  await expect(visitor.button('marketplace-discovery-done')).toBeVisible()
  const isLit = () =>
    page.evaluate(() => {
      const boxOf = (selector: string) => document.querySelector(selector)?.getBoundingClientRect()
      const [light, entry, words] = [
        boxOf('.guide-light'),
        boxOf('.sidebar-app[href*="habits"]'),
        boxOf('.guide-words'),
      ]
      if (!light || !entry || !words) return false
      const isCovered = words.left < entry.right && words.top < entry.bottom && words.bottom > entry.top
      return (
        light.top <= entry.top && light.bottom >= entry.bottom && entry.bottom <= innerHeight && !isCovered
      )
    })
  await expect.poll(isLit).toBe(true)
})

test('an App that is switched off elsewhere closes, and its entry waits', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const { installationId } = await apps.installSample('vault')
  await page.goto('/apps/run/cloud.quenzo.vault/vault')
  await expect(page.locator('iframe')).toBeVisible()
  const entry = page.getByRole('link', { name: 'Vault' })
  const change = async (enabled: boolean) => {
    await callElsewhere(page, 'appInstallation.setEnabled', { installationId, enabled })
    // As when people return to the window.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  }
  await expect(entry).toBeVisible()
  await change(false)
  await expect(entry).toHaveAttribute('aria-disabled')
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page.getByRole('alert')).toBeVisible()
  await change(true)
  await expect(entry).not.toHaveAttribute('aria-disabled')
  await expect(page.locator('iframe')).toBeVisible()
})

for (const [trouble, answer] of [
  ['fail', (route: Route) => route.fulfill({ status: 500, body: 'Out of order' })],
  ['never answer', () => {}],
] as const) {
  test(`while all calls for Apps ${trouble}, notes, search and sidebar work as before`, async ({
    page,
    visitor,
    account,
    apps,
  }) => {
    await visitor.register(account)
    await apps.installSample('habits')
    await page.route(/\/trpc\/(app[A-Z]|search\.unified)|\/api\/(app-runtime|extensions)/, answer)
    await page.goto('/', { waitUntil: trouble === 'fail' ? 'networkidle' : 'load' })
    await page.locator('[data-slate-editor]').first().click()
    await page.keyboard.type('Water the peas')
    await page.keyboard.press('Control+Enter')
    await expect(page.getByRole('article').getByText('Water the peas')).toBeVisible()

    await page.keyboard.press('Control+k')
    await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('peas')
    await expect(page.getByRole('option')).toHaveText([/Water the peas/])
    await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('nothing')
    await expect(page.getByText(visitor.text('no-results'))).toBeVisible()
    await page.keyboard.press('Escape')

    const sidebar = page.getByRole('navigation', { name: visitor.text('sidebar-customization') })
    await page
      .getByRole('button', { name: `${visitor.text('notes')} · ${visitor.text('drag-to-reorder')}` })
      .press('ArrowUp')
    await expect(sidebar.getByRole('link').first()).toHaveText(visitor.text('notes'))
    await expect(page.getByRole('alert')).toHaveCount(0)
    await expect(page.locator('.overlay-toast li')).toHaveCount(0)
  })
}
