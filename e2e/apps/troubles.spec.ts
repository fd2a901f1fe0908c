import { networkInterfaces } from 'node:os'
import { expect } from '../accounts/journey.ts'
import { test } from './appOwner.ts'

// The browser logs what does not load.
test.use({
  expectedErrors: [/frame-ancestors|app-runtime|appContribution|extensions.data|INTERNET_DISCONNECTED/],
  // One of them comes by the address that the machine has in its network.
  serviceSettings: { host: '0.0.0.0' },
})

const habits = '/apps/run/cloud.quenzo.habits/habits'

test('an App that was tampered with does not run, and a lost connection can be tried again', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  const failure = page.getByRole('alert').filter({ hasText: visitor.text('operation-failed') })
  const title = page.getByRole('heading', { name: 'Habits', level: 1 })

  await page.route('**/bundle.js', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: `${await response.text()} ` })
  })
  await page.goto(habits)
  await expect(failure).toBeVisible()
  await expect(page.getByText('ARTIFACT_INTEGRITY')).toBeVisible()
  await page.unroute('**/bundle.js')
  await page.route('**/trpc/appContribution.prepare*', (route) => route.abort())
  await visitor.button('retry').click()
  await expect(failure).toBeVisible()
  await page.unroute('**/trpc/appContribution.prepare*')
  await visitor.button('retry').click()
  await expect(title).toBeVisible()

  await page.route('**/trpc/*appContribution.list*', (route) => route.abort())
  await page.reload()
  await expect(failure).toBeVisible()
  await page.unroute('**/trpc/*appContribution.list*')
  await visitor.button('retry').click()
  await expect(title).toBeVisible()
})

test('an App that people open without a connection opens once that is back', async ({
  page,
  context,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.installSample('habits')
  await apps.installSample('vault')
  await page.goto(habits)
  const title = page.getByRole('heading', { name: 'Habits', level: 1 })
  await expect(title).toBeVisible()
  for (const [name, content] of [
    ['Vault', page.locator('iframe[title="Vault"]')],
    ['Habits', title],
  ] as const) {
    await context.setOffline(true)
    await page.getByRole('link', { name, exact: true }).click()
    await expect(visitor.button('retry')).toBeVisible()
    await context.setOffline(false)
    await expect(content).toBeVisible()
  }
})

test('an App outlives a lost connection, and saves then what it could not save before', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const { installationId } = await apps.installSample('habits')
  await page.goto(habits)
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await page.getByRole('textbox').fill('Water the beans')
  await button('Add').click()
  await expect(page.getByRole('heading', { name: 'Water the beans' })).toBeVisible()

  const lost = /appContribution\.prepare|extensions\/data/
  await page.route(lost, (route) => route.abort())
  // The last permission counts for a second.
  await page.waitForTimeout(1100)
  await button('Mark as done').click()
  await expect(page.getByText('That did not work')).toBeVisible()
  await page.unroute(lost)
  await expect(page.getByText('That did not work')).toBeHidden()
  await page.reload()
  await expect(button('Done today')).toBeVisible()

  await apps.uninstall(installationId)
  await page.waitForTimeout(1100)
  await button('Done today').click()
  await expect(page.getByRole('alert').filter({ hasText: visitor.text('operation-failed') })).toBeVisible()
  await expect(visitor.button('retry')).toBeVisible()
})

test('what an App stores while people leave it without a connection does not arrive later, over newer data', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const view = `<html><body>Ready<script>
    onpagehide = () => quenzoCustomUi.storage.set('sorting', 'name')
  </script></body></html>`
  await page.goto(await apps.installHostileView('sorter', view))
  await page.frameLocator('iframe').getByText('Ready').waitFor()
  const addresses = /extensions\/data|web\/session/
  await page.route(addresses, (route) => route.abort())
  const attempt = page.waitForEvent('requestfailed', (request) => addresses.test(request.url()))
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await attempt
  await page.unroute(addresses)
  const later: string[] = []
  page.on('request', (request) => later.push(request.url()))
  await page.waitForTimeout(1500)
  expect(later.filter((address) => addresses.test(address))).toEqual([])
})

test('on plain HTTP, a sentence says why Apps do not run', async ({
  page,
  visitor,
  account,
  apps,
  service,
}) => {
  const address = Object.values(networkInterfaces())
    .flat()
    .find((other) => other?.family === 'IPv4' && !other.internal)?.address
  test.skip(!address, 'This machine has no network')
  const origin = service.origin.replace('localhost', address ?? '')
  await visitor.register(account)
  await apps.installSample('habits')
  await page
    .context()
    .request.post(`${origin}/api/auth/sign-in/email`, { data: account, headers: { origin } })
  await page.goto(origin + habits)
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-needs-https'))
})

test('the page of an App says that it was switched off or withdrawn elsewhere', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await apps.listSamples()
  const { installationId } = await apps.installSample('vault')
  await apps.switchOff(installationId)
  await page.goto('/apps/run/cloud.quenzo.vault/vault')
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-is-off'))
  await apps.withdraw('cloud.quenzo.vault')
  await page.reload()
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-is-withdrawn'))
  await page.getByRole('button', { name: visitor.text('marketplace-action-manage') }).click()
  await expect(page).toHaveURL('/apps/cloud.quenzo.vault')
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
})

test('an open App that was switched off elsewhere says so at the next press, and nothing else', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const { installationId } = await apps.installSample('habits')
  await page.goto(habits)
  await expect(page.getByRole('textbox')).toBeVisible()
  // The last permission counts for a second.
  await page.waitForTimeout(1100)
  // On a busy machine, the text could reach the App after the switch, and count as the next press.
  const isPermitted = page.waitForResponse(/appContribution\.prepare/)
  await page.getByRole('textbox').fill('Water the beans')
  await isPermitted
  await apps.switchOff(installationId)
  await page.waitForTimeout(1100)
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByRole('alert')).toHaveText(visitor.text('app-is-off'))
  // Not awaited: a message would leave by itself.
  expect(await page.getByText(visitor.text('operation-failed')).count()).toBe(0)
})

test('an entry that lacks an optional permission names it, and leads to the page of its App', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const commands = [{ id: 'open', titleKey: 'title', requires: ['ai:generate'] }]
  await page.goto(await apps.installHostile('writer', 'postMessage(1)', { commands }))
  await expect(page.getByRole('alert')).toContainText(/AI/)
  await visitor.button('marketplace-action-manage').click()
  await expect(page).toHaveURL('/apps/org.example.writer')
})
