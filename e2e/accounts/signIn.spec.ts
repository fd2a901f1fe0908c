import { authenticatorCode } from '../../service/testAuthenticator.ts'
import { expect, inEachLanguage, test } from './journey.ts'
import { nameOf } from './Visitor.ts'

// The menu with "Log out" asks for the blog's settings, and the sign-out may reach the service first.
test.use({ expectedErrors: [/401 .*blog\.settings/] })

inEachLanguage(() => {
  test('a newcomer signs up, comes back, signs out and in again', async ({ page, visitor, account }) => {
    await visitor.signUp(account)
    await expect(page.getByRole('dialog')).toContainText(account.email)
    await visitor.button('continue-to-quenzo').click()
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    await visitor.leaveTour()

    await page.reload()
    // On phones it covers the way to the menu.
    const isSaved = page.waitForResponse(/config\.set/)
    await visitor.button('dismiss-notification').click()
    await isSaved
    await visitor.signOut()
    await expect(visitor.button('sign-in')).toBeVisible()

    await page.reload()
    await visitor.signIn(account.email, account.password)
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    await expect(page.getByRole('main')).toBeFocused()
  })

  test('a user name opens the account too, if wished for this visit only', async ({
    context,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    const username = `ada_${nameOf(account)}`
    await visitor.ask('update-user', { name: 'Ada', username, displayUsername: username })
    await visitor.arrive()
    await visitor.field('keep-sign-in').uncheck()
    await visitor.signIn(username, account.password)
    await expect(visitor.userMenu('Ada')).toBeVisible()
    expect((await context.cookies()).find(({ name }) => name.includes('session_token'))?.expires).toBe(-1)
  })

  test('a password manager that submits the form itself signs in', async ({ page, visitor, account }) => {
    await visitor.register(account)
    await visitor.arrive()
    await visitor.field('username-or-email').fill(account.email)
    await visitor.field('password').fill(account.password)
    const address = page.url()
    await page.locator('form').evaluate((form: HTMLFormElement) => form.submit())
    await expect(visitor.field('password')).toHaveValue(account.password)
    expect(page.url()).toBe(address)
    await page.locator('form').evaluate((form: HTMLFormElement) => form.requestSubmit())
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  })

  test.describe(() => {
    test.use({ expectedErrors: [/4(01|29).*(sign-in\/email|verify-totp)/] })

    test('a wrong password is refused and can be corrected, if not tried too often', async ({
      page,
      visitor,
      account,
    }) => {
      await visitor.register(account)
      await visitor.arrive()
      await visitor.signIn(account.email, 'wrong horse')
      await expect(visitor.message('user-or-password-error')).toBeVisible()
      await visitor.field('password').fill(account.password)
      await page.route(/sign-in\/email/, (route) => route.fulfill({ status: 429 }), { times: 1 })
      await visitor.field('password').press('Enter')
      await expect(visitor.message('too-many-passwords')).toBeVisible()
      await visitor.field('password').press('Enter')
      await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    })

    test('an account with a second factor asks for its code, until it is right', async ({
      page,
      visitor,
      account,
    }) => {
      await visitor.register(account)
      const { password } = account
      const { totpURI } = await visitor.ask('two-factor/enable', { password, issuer: 'Quenzo' })
      await visitor.ask('two-factor/verify-totp', { code: authenticatorCode(totpURI) })
      await visitor.arrive()
      await visitor.signIn(account.email, password)
      await visitor.field('enter-code-shown-on-authenticator-app').fill('000000')
      await expect(visitor.message('invalid-2fa-code')).toBeVisible()
      await page.keyboard.type(authenticatorCode(totpURI))
      await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    })
  })
})

test.describe(() => {
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|Background sign-out failed/] })

  test('blocked cookies are named, and the form keeps what was typed', async ({
    page,
    context,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    await visitor.arrive()
    await page.route('/api/auth/sign-in/email', async (route) => {
      const response = await route.fetch()
      const { 'set-cookie': _, ...headers } = response.headers()
      await context.clearCookies()
      await route.fulfill({ response, headers })
    })
    await visitor.signIn(account.email, account.password)
    await expect(visitor.message('cookies-are-blocked')).toBeVisible()
    await expect(visitor.field('username-or-email')).toHaveValue(account.email)
  })

  test('signing out without connection holds after a reload', async ({ page, context, visitor, account }) => {
    await visitor.register(account)
    const isReady = visitor.readyToSignOut()
    await page.goto('/')
    await isReady
    await context.setOffline(true)
    await visitor.signOut()
    await expect(visitor.button('sign-in')).toBeVisible()

    await context.setOffline(false)
    await page.reload()
    await visitor.signIn(account.email, account.password)
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    await page.reload()
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  })
})
