import { readFileSync } from 'node:fs'
import type { Page, Route } from '@playwright/test'
import { expect } from '../accounts/journey.ts'
import { barriersOn } from '../furnished/barriers.ts'
import { test } from './shopkeeper.ts'

// The browser logs each call that fails here, and a notice for each sandbox.
test.use({ expectedErrors: [/trpc|frame-ancestors|app-runtime|extensions.data/] })

const calls = (name: string) => `**/trpc/*${name}*`

/** The next call gets lost on its way to the service, and so does the second attempt that the page makes by itself. */
const loseNext = (page: Page, name: string) => page.route(calls(name), (route) => route.abort(), { times: 2 })

test('people find an App, let it in, update it, and leave with all that they have kept in it @phone', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  // It opens a dozen pages.
  test.slow()
  const appId = `org.example.habits-${account.email.slice(0, 8)}`
  const network = { domains: ['api.example.org', 'example.com'] }
  const required = ['data:own:read', 'data:own:write', 'network:http']
  await shop.offer({ appId, network, permissions: { required } })
  await visitor.register(account)
  const { text, button, message } = {
    text: visitor.text.bind(visitor),
    button: visitor.button.bind(visitor),
    message: visitor.message.bind(visitor),
  }
  const listing = () => page.goto(`/apps/${appId}`)
  const habits = () => page.goto(`/apps/run/${appId}/habits`)

  // Found in the list, and read about.
  await page.goto('/apps')
  await page
    .getByRole('listitem')
    .filter({ hasText: `code.example/${appId}` })
    .getByRole('link')
    .click()
  await expect(page.getByRole('heading', { name: 'Habits', level: 1 })).toBeVisible()
  await expect(page.getByText('Connect to declared sites')).toBeVisible()

  // Installed for one domain. Nothing closes the dialog meanwhile, and a failure keeps what was chosen.
  await button('marketplace-action-install').click()
  const dialog = page.getByRole('dialog')
  await expect(button('marketplace-confirm')).toBeDisabled()
  await expect(dialog.getByRole('alert')).toHaveText(text('marketplace-network-required'))
  expect(await barriersOn(page)).toEqual([])
  await dialog.getByRole('checkbox', { name: 'example.com' }).check()
  await loseNext(page, 'appInstallation.install')
  await button('marketplace-confirm').click()
  await expect(page.locator('.overlay-toast li').first()).toBeVisible()
  await expect(dialog.getByRole('checkbox', { name: 'example.com' })).toBeChecked()
  await expect(message('marketplace-installed')).toBeHidden()
  let answer = () => {}
  const held = new Promise<void>((resolve) => {
    answer = resolve
  })
  await page.route(calls('appInstallation.install'), async (route) => {
    await held
    await route.continue()
  })
  await button('marketplace-confirm').click()
  await expect(dialog.getByRole('progressbar')).toBeVisible()
  await page.keyboard.press('Escape')
  await page.goBack()
  await expect(dialog.getByText(text('marketplace-progress-elapsed', { seconds: '1' }))).toBeVisible()
  answer()
  await expect(message('marketplace-installed')).toBeVisible()

  // Shown where it is, and used.
  await expect(page).toHaveURL('/')
  await button('marketplace-discovery-done').click()
  await visitor.showSidebar()
  await page.getByRole('link', { name: 'Habits' }).click()
  await page.getByRole('textbox', { name: 'New habit' }).fill('Water the beans')
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'Water the beans' })).toBeVisible()

  // Discussed.
  await listing()
  const comment = page.getByRole('textbox', { name: text('marketplace-comment-placeholder') })
  await comment.fill('It helps me')
  await loseNext(page, 'appMarketplace.comments.create')
  await button('marketplace-comment-send').click()
  await expect(page.locator('.overlay-toast li').first()).toBeVisible()
  await page.reload()
  await expect(comment).toHaveValue('It helps me')
  await comment.fill('It helps me daily')
  const writeOn = async (route: Route) => {
    await comment.press('End')
    await page.keyboard.type(' and my cat')
    await route.continue()
  }
  await page.route(calls('appMarketplace.comments.create'), writeOn, { times: 1 })
  await button('marketplace-comment-send').click()
  await expect(comment).toHaveValue('and my cat')
  await expect(page.getByRole('listitem').filter({ hasText: 'It helps me daily' })).toBeVisible()
  await expect(page.getByRole('heading', { name: `${text('marketplace-comments')} · 1` })).toBeVisible()

  // Its update asks for more.
  await shop.offer({
    appId,
    version: '2.0.0',
    network,
    permissions: { required: [...required, 'notes:create'] },
  })
  await page.goto('/apps')
  await page.getByRole('button', { name: text('marketplace-update-all', { count: '1' }) }).click()
  await expect(page.getByText('These ask for more')).toBeVisible()
  await listing()
  // The question waits while people write a comment.
  const write = async (route: Route) => {
    await comment.press('End')
    await route.continue()
  }
  await page.route(calls('appInstallation.stageUpgrade'), write, { times: 1 })
  const isStaged = page.waitForResponse(calls('appInstallation.stageUpgrade'))
  await button('marketplace-action-update').click()
  await isStaged
  await page.keyboard.type(' too', { delay: 100 })
  await expect(comment).toHaveValue('and my cat too')
  await comment.blur()
  await expect(dialog.getByText('Create notes')).toContainText(text('marketplace-permission-new'))
  await expect(dialog.getByText(text('marketplace-permission-new'), { exact: true })).toHaveCount(1)
  // It begins with what was granted before.
  await expect(dialog.getByRole('checkbox', { name: 'example.com' })).toBeChecked()
  await expect(dialog.getByRole('checkbox', { name: 'api.example.org' })).not.toBeChecked()
  await loseNext(page, 'appInstallation.confirmUpgrade')
  await button('marketplace-confirm').click()
  await expect(dialog.getByRole('checkbox', { name: 'example.com' })).toBeChecked()
  await button('marketplace-confirm').click()
  await expect(message('marketplace-updated')).toBeVisible()
  await habits()
  await expect(page.getByRole('heading', { name: 'Water the beans' })).toBeVisible()

  // Switched off and on. A failure is reported, and the switch stays as it is.
  await listing()
  await button('marketplace-action-manage').click()
  const toggle = dialog.getByRole('switch')
  await expect(dialog.getByRole('term')).toHaveCount(4)
  expect(await barriersOn(page)).toEqual([])
  await loseNext(page, 'appInstallation.setEnabled')
  await toggle.click()
  await expect(message('operation-failed')).toBeVisible()
  await expect(toggle).toBeChecked()
  await toggle.click()
  await expect(toggle).not.toBeChecked()
  await toggle.click()
  await expect(toggle).toBeChecked()

  // Removed, and installed again with its data.
  await button('marketplace-uninstall').click()
  await expect(message('marketplace-uninstalled')).toBeVisible()
  await button('marketplace-action-reinstall').click()
  await dialog.getByRole('checkbox', { name: 'api.example.org' }).check()
  await button('marketplace-confirm').click()
  await expect(message('marketplace-installed')).toBeVisible()
  await expect(page).toHaveURL(`/apps/${appId}`)
  await habits()
  await expect(page.getByRole('heading', { name: 'Water the beans' })).toBeVisible()

  // Left with everything, although the first answer was lost.
  await listing()
  await button('marketplace-action-manage').click()
  await dialog.getByRole('radio', { name: text('marketplace-uninstall-export-delete') }).check()
  await page.route(
    calls('appInstallation.uninstall'),
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  const saved = page.waitForEvent('download')
  await button('marketplace-uninstall').click()
  const file = await saved
  expect(file.suggestedFilename()).toBe(`${appId}-data.json`)
  expect(readFileSync(await file.path(), 'utf8')).toContain('Water the beans')
  await expect(button('marketplace-action-install')).toBeVisible()
  expect(await shop.countKept(appId)).toBe(0)
})

test('people who have a withdrawn App take their data away, and nobody else finds it', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  const appId = `org.example.gone-${account.email.slice(0, 8)}`
  await shop.offer({ appId })
  await visitor.register(account)
  await page.goto(`/apps/${appId}`)
  await visitor.button('marketplace-action-install').click()
  await visitor.button('marketplace-confirm').click()
  await visitor.button('marketplace-discovery-done').click()
  await shop.withdraw(appId)

  await page.goto(`/apps/${appId}`)
  await expect(visitor.button('marketplace-action-unavailable')).toBeDisabled()
  await page
    .getByRole('main')
    .getByRole('button', { name: visitor.text('marketplace-details') })
    .click()
  await page.getByRole('menuitem', { name: visitor.text('marketplace-action-manage') }).click()
  await expect(page.getByRole('switch')).toBeDisabled()
  await page.getByRole('radio', { name: visitor.text('marketplace-uninstall-delete') }).check()
  const uninstall = { name: visitor.text('marketplace-uninstall') }
  await page.getByRole('button', uninstall).click()
  await page.getByRole('dialog', uninstall).getByRole('button', uninstall).click()
  await expect(visitor.message('marketplace-uninstalled')).toBeVisible()
  await page.goto(`/apps/${appId}`)
  await expect(page.getByRole('heading', { name: visitor.text('marketplace-not-found') })).toBeVisible()
})

test('what people keep of a withdrawn App can still be saved as a file', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  const appId = `org.example.kept-${account.email.slice(0, 8)}`
  await shop.offer({ appId })
  await visitor.register(account)
  await page.goto(`/apps/${appId}`)
  await visitor.button('marketplace-action-install').click()
  await visitor.button('marketplace-confirm').click()
  await visitor.button('marketplace-discovery-done').click()
  await shop.withdraw(appId)

  await page.goto(`/apps/${appId}`)
  const manage = async () => {
    const more = { name: visitor.text('marketplace-details') }
    await page.getByRole('main').getByRole('button', more).click()
    await page.getByRole('menuitem', { name: visitor.text('marketplace-action-manage') }).click()
  }
  await manage()
  await page.getByRole('radio', { name: visitor.text('marketplace-uninstall-retain') }).check()
  await visitor.button('marketplace-uninstall').click()
  await expect(visitor.message('marketplace-uninstalled')).toBeVisible()
  await manage()
  const saved = page.waitForEvent('download')
  await visitor.button('marketplace-clear-data').click()
  await saved
  await expect(visitor.message('marketplace-data-cleared')).toBeVisible()
})

test('an App that is updated elsewhere says so, and starts again with its new release', async ({
  page,
  visitor,
  account,
  shop,
}) => {
  const appId = `org.example.moved-${account.email.slice(0, 8)}`
  await shop.offer({ appId })
  await visitor.register(account)
  await page.goto(`/apps/${appId}`)
  await visitor.button('marketplace-action-install').click()
  await visitor.button('marketplace-confirm').click()
  await visitor.button('marketplace-discovery-done').click()
  await page.goto(`/apps/run/${appId}/habits`)
  const add = page.getByRole('button', { name: 'Add', exact: true })
  await expect(add).toBeVisible()

  await shop.offer({ appId, version: '1.1.0' })
  const elsewhere = await page.context().newPage()
  await elsewhere.goto('/apps')
  await elsewhere
    .getByRole('button', { name: visitor.text('marketplace-update-all', { count: '1' }) })
    .click()
  await expect(elsewhere.locator('.overlay-toast li')).toBeVisible()
  await elsewhere.close()

  const field = page.getByRole('textbox', { name: 'New habit' })
  await field.fill('Water the beans')
  await expect(page.getByText(visitor.text('app-was-updated'))).toBeVisible()
  await expect(field).toHaveValue('Water the beans')
  await visitor.button('restart').click()
  await expect(field).toHaveValue('')
  await field.fill('Water the peas')
  await add.click()
  await expect(page.getByRole('heading', { name: 'Water the peas' })).toBeVisible()
})
