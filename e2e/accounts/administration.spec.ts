import { setAdministrator } from '../../service/accounts/administrators.ts'
import { startProvider } from '../../service/administration/testProvider.ts'
import { openDatabase } from '../../service/database/openDatabase.ts'
import { expect, newAccount, test } from './journey.ts'
import { nameOf, Visitor } from './Visitor.ts'

test.beforeEach(async ({ visitor, account, service }) => {
  await visitor.register(account)
  const database = openDatabase(service.dataFolder)
  await setAdministrator(database, account.email, true)
  await database.destroy()
})

/** Somebody else's browser. */
async function elsewhere({ page }: Visitor) {
  const browser = page.context().browser()
  const context = await browser?.newContext({ baseURL: page.url(), viewport: page.viewportSize() })
  if (!context) throw new Error('The browser is gone')
  return new Visitor(await context.newPage(), 'en')
}

test('registration is closed, and an account made by hand signs in', async ({ page, visitor }) => {
  await page.goto('/settings?tab=basic')
  const registration = page.getByRole('switch', { name: visitor.text('allow-register') })
  await registration.click()
  await expect(visitor.message('operation-success')).toBeVisible()
  await expect(registration).not.toBeChecked()

  await page.goto('/settings?tab=user')
  await visitor.button('create-user').click()
  const form = page.getByRole('dialog', { name: visitor.text('create-user') })
  const name = `u${Date.now()}`
  await form.getByLabel(visitor.text('username')).fill(name)
  await form.getByLabel(visitor.text('nickname'), { exact: true }).fill('Grace')
  await form.getByLabel(visitor.text('password'), { exact: true }).fill('correct horse')
  await form.getByRole('button', { name: visitor.text('save') }).click()
  const row = page.getByRole('row', { name })
  await expect(row).toContainText('Grace')

  const grace = await elsewhere(visitor)
  await grace.page.goto('/signup')
  await expect(grace.page.getByText(visitor.text('registration-closed'))).toBeVisible()
  await grace.button('already-have-an-account-direct-login').click()
  await expect(grace.button('sign-up')).toHaveCount(0)
  await grace.signIn(name, 'correct horse')
  await grace.showSidebar()
  await expect(grace.userMenu('Grace')).toBeVisible()

  // Others than administrators see none of this.
  await grace.page.goto('/settings?tab=user')
  await expect(grace.page.getByRole('dialog')).toBeVisible()
  await expect(grace.page.getByText(visitor.text('user-list'))).toHaveCount(0)
  await grace.page.context().close()

  await row.getByRole('button', { name: visitor.text('delete') }).click()
  await visitor.button('confrim').click()
  await expect(row).toHaveCount(0)
  // On phones a closing dialog goes back in the history, which would stop the next navigation.
  await expect(page.getByRole('dialog', { name: visitor.text('confirm-to-delete') })).toHaveCount(0)
  await page.goto('/settings?tab=basic')
  await registration.click()
  await expect(registration).toBeChecked()
  await expect(visitor.message('operation-success')).toBeVisible()
})

test('somebody signs in through a provider, and is told why when it refuses', async ({
  page,
  visitor,
  account,
}) => {
  const newcomer = newAccount()
  const provider = await startProvider({ sub: newcomer.email, email: newcomer.email, name: 'Pat' })
  await page.goto('/settings?tab=sso')
  await visitor.button('add-provider').click()
  const form = page.getByRole('dialog', { name: visitor.text('add-oauth2-provider') })
  const fill = (key: string, text: string) => form.getByLabel(visitor.text(key), { exact: true }).fill(text)
  await fill('provider-id', 'house')
  await fill('provider-name', 'The house')
  await fill('well-known-url', `${provider.origin}/discovery`)
  await fill('client-id', 'quenzo')
  await fill('client-secret', 'secret')
  await expect(form.getByText('/api/auth/callback/house')).toBeVisible()
  await form.getByRole('button', { name: visitor.text('save') }).click()
  await expect(page.getByRole('cell', { name: 'The house' })).toBeVisible()

  const pat = await elsewhere(visitor)
  const throughHouse = pat.page.getByRole('button', {
    name: visitor.text('continue-with', { name: 'The house' }),
  })
  await pat.page.goto('/')
  await throughHouse.click()
  await pat.showSidebar()
  await expect(pat.userMenu('Pat')).toBeVisible()

  provider.person = { sub: account.email, email: account.email, name: 'Ann' }
  await pat.arrive()
  await throughHouse.click()
  await expect(pat.page.getByRole('alert')).toHaveText(visitor.text('provider-not-linked'))

  await page.goto('/settings?tab=basic')
  await visitor.button('link-account').click()
  await expect(visitor.button('unlink-account')).toBeVisible()
  await throughHouse.click()
  await pat.showSidebar()
  await expect(pat.userMenu(nameOf(account))).toBeVisible()
  await pat.page.context().close()

  await visitor.button('unlink-account').click()
  await visitor.button('confrim').click()
  await expect(visitor.button('link-account')).toBeVisible()
  await expect(page.getByRole('dialog', { name: visitor.text('unlink-account') })).toHaveCount(0)

  await page.goto('/settings?tab=sso')
  await page
    .getByRole('row', { name: 'house' })
    .getByRole('button', { name: visitor.text('delete') })
    .click()
  await visitor.button('confrim').click()
  await expect(visitor.message('delete-success')).toBeVisible()
  provider.stop()
})
