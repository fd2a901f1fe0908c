import type { Page, Route } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { test } from './shopkeeper.ts'

// The browser logs each call that is lost here, and code that can't load meanwhile.
test.use({ expectedErrors: [/trpc|ERR_INTERNET_DISCONNECTED/] })

/** Calls get lost on their way to the service until the step is done. */
async function losing(page: Page, name: string, step: () => Promise<void>) {
  const calls = `**/trpc/*${name}*`
  await page.route(calls, (route) => route.abort())
  await step()
  await page.unroute(calls)
}

async function install(page: Page, visitor: Visitor, appId: string) {
  await page.goto(`/apps/${appId}`)
  await visitor.button('marketplace-action-install').click()
  await visitor.button('marketplace-confirm').click()
  await visitor.button('marketplace-discovery-done').click()
}

test('an update and the end of kept data are never reported as done when their calls were lost', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  const appId = `org.example.lost-${account.email.slice(0, 8)}`
  await shop.offer({ appId })
  await visitor.register(account)
  await install(page, visitor, appId)

  await shop.offer({ appId, version: '1.1.0' })
  await page.goto('/apps')
  // Without a connection, nobody is told that there is no such App.
  const card = page.getByRole('listitem').filter({ hasText: `code.example/${appId}` })
  await card.waitFor()
  await page.context().setOffline(true)
  await card.getByRole('link').click()
  await expect(page.getByText(visitor.text('marketplace-subtitle'))).toBeHidden()
  await expect(page.getByText(visitor.text('marketplace-not-found'))).toBeHidden()
  await page.context().setOffline(false)
  await expect(page.getByRole('heading', { name: /^Habits/, level: 1 })).toBeVisible()
  await page.goBack()

  const updateAll = page.getByRole('button', { name: visitor.text('marketplace-update-all', { count: '1' }) })
  for (const name of ['syncUpdates', 'stageUpgrade']) {
    await losing(page, name, async () => {
      await updateAll.click()
      await expect(page.locator('.overlay-toast li').first()).toBeVisible()
    })
    await expect(updateAll).toBeEnabled()
    await page.reload()
  }
  await page.goto(`/apps/${appId}`)
  await losing(page, 'stageUpgrade', async () => {
    await visitor.button('marketplace-action-update').click()
    await expect(page.locator('.overlay-toast li').first()).toBeVisible()
  })
  await visitor.button('marketplace-action-update').click()
  await expect(visitor.message('marketplace-updated')).toBeVisible()

  await visitor.button('marketplace-action-manage').click()
  await visitor.button('marketplace-uninstall').click()
  await expect(visitor.message('marketplace-uninstalled')).toBeVisible()
  await page
    .getByRole('main')
    .getByRole('button', { name: visitor.text('marketplace-details') })
    .click()
  await page.getByRole('menuitem', { name: visitor.text('marketplace-action-manage') }).click()
  const clearData = async () => {
    await visitor.button('marketplace-clear-data').click()
    const question = page.getByRole('dialog', { name: visitor.text('marketplace-clear-data') })
    await question.getByRole('button', { name: visitor.text('marketplace-clear-data') }).click()
    await expect(question).toBeHidden()
  }
  await losing(page, 'purgeData', async () => {
    await clearData()
    await expect(visitor.message('operation-failed')).toBeVisible()
  })
  await clearData()
  await expect(visitor.message('marketplace-data-cleared')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await shop.countKept(appId)).toBe(0)
})

test('the page of an App that could not load says so, and loads when people try again', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  const appId = `org.example.late-${account.email.slice(0, 8)}`
  await shop.offer({ appId })
  await visitor.register(account)
  const error = { message: 'It failed', code: -32603, data: { code: 'INTERNAL_SERVER_ERROR' } }
  const calls = '**/trpc/*appMarketplace.detail*'
  await page.route(calls, (route) => route.fulfill({ status: 500, json: [{ error: { json: error } }] }))
  await page.goto(`/apps/${appId}`)
  await expect(page.getByText(visitor.text('marketplace-load-error'))).toBeVisible()
  await page.unroute(calls)
  await visitor.button('retry').click()
  await expect(page.getByRole('heading', { name: /^Habits/, level: 1 })).toBeVisible()
})

test('people still get their data when the connection comes back long after the App is gone', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  const appId = `org.example.cut-${account.email.slice(0, 8)}`
  await shop.offer({ appId })
  await visitor.register(account)
  await install(page, visitor, appId)
  await page.goto(`/apps/${appId}`)
  await visitor.button('marketplace-action-manage').click()
  await page.getByRole('radio', { name: visitor.text('marketplace-uninstall-export-delete') }).check()
  const calls = '**/trpc/*appInstallation.uninstall*'
  await page.route(calls, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await visitor.button('marketplace-uninstall').click()
  await expect(page.locator('.overlay-toast li').first()).toBeVisible()
  await page.unroute(calls)

  // The page asks again what is installed.
  await page.clock.setFixedTime(Date.now() + 60_000)
  const asked = page.waitForResponse(/appInstallation\.summaries/)
  await page.context().setOffline(true)
  await page.context().setOffline(false)
  await asked
  await expect(
    page.getByRole('button', {
      name: visitor.text('marketplace-action-install'),
      exact: true,
      includeHidden: true,
    }),
  ).toBeAttached()
  const saved = page.waitForEvent('download')
  await visitor.button('marketplace-uninstall').click()
  expect((await saved).suggestedFilename()).toBe(`${appId}-data.json`)
})

const longExport = { exportFile: '/broken-download' }

const lostAnswers: [string, (route: Route) => Promise<void>][] = [
  ['before it has arrived', (route) => route.abort()],
  [
    'during a long download',
    (route) => route.fulfill({ json: [{ result: { data: { json: longExport } } }] }),
  ],
]

for (const [moment, answer] of lostAnswers) {
  test(`people still get their data when they close the tab ${moment}`, async ({
    page,
    visitor,
    account,
    shop,
  }) => {
    const appId = `org.example.torn-${account.email.slice(0, 8)}`
    await shop.offer({ appId })
    await visitor.register(account)
    await install(page, visitor, appId)
    await page.goto(`/apps/${appId}`)
    await visitor.button('marketplace-action-manage').click()
    await page.getByRole('radio', { name: visitor.text('marketplace-uninstall-export-delete') }).check()
    const calls = '**/trpc/*appInstallation.uninstall*'
    await page.route(calls, async (route) => {
      await route.fetch()
      await answer(route)
    })
    await page.route('**/broken-download*', (route) => route.fulfill({ status: 204 }))
    await visitor.button('marketplace-uninstall').click()
    await expect(page.locator('.overlay-toast li').first()).toBeVisible()
    await page.unroute(calls)
    const later = await page.context().newPage()
    await page.close()
    const saved = later.waitForEvent('download')
    await later.goto(`/apps/${appId}`)
    expect((await saved).suggestedFilename()).toBe(`${appId}-data.json`)
  })
}
