import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { type Account, nameOf } from './Visitor.ts'

/** Fakes the phone shells: every way to sign in yields the account's session. */
async function openOnPhone(page: Page, platform: 'android' | 'ios', account: Account) {
  await page.addInitScript(
    ({ platform, account }) => {
      const signIn = async () => {
        const headers = { 'content-type': 'application/json' }
        await fetch('/api/auth/sign-in/email', { method: 'POST', headers, body: JSON.stringify(account) })
        localStorage.setItem('phoneHasSession', 'true')
        return {}
      }
      const methods: Record<string, (argument: object) => Promise<object> | object> = {
        'QuenzoAuth.hasSession': () => ({ hasSession: localStorage.getItem('phoneHasSession') !== null }),
        'QuenzoAuth.signIn': signIn,
        'QuenzoAppleSignIn.signIn': () => ({ token: 'identity', nonce: 'once', authorizationCode: 'code' }),
        'QuenzoAuth.installAppleSession': signIn,
        'QuenzoGoogleSignIn.signIn': async (argument) => {
          await signIn()
          return { token: JSON.stringify(argument) }
        },
      }
      window.quenzoPhone = {
        platform,
        call: async (plugin, method, argument) => methods[`${plugin}.${method}`]?.(argument),
      }
    },
    { platform, account },
  )
}

test.use({ expectedErrors: [/status of 404.*signInScreen/] })

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  // A service that does not name its providers has the usual ones.
  const unknown = [{ error: { json: { message: '', code: -32004, data: { code: 'NOT_FOUND' } } } }]
  await page.route(/workspace\.signInScreen/, (route) => route.fulfill({ status: 404, json: unknown }))
})

for (const [platform, provider] of [
  ['ios', 'apple'],
  ['ios', 'github'],
  ['android', 'apple'],
] as const) {
  test(`${platform} signs in with ${provider}, and stays on the page`, async ({ page, visitor, account }) => {
    await openOnPhone(page, platform, account)
    await page.context().clearCookies()
    await page.goto('/settings?tab=about')
    await visitor.button(`continue-with-${provider}`).click()
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    await expect(page).toHaveURL(/\/settings\?tab=about$/)
  })
}

test('Android proves a Google account with a token made for this attempt', async ({
  page,
  visitor,
  account,
}) => {
  await page.route('/desktop-auth/status', (route) => route.fulfill({ json: { googleClientId: 'client' } }))
  await page.route('/api/auth/sign-in/social', (route) => route.fulfill({ json: {} }))
  await openOnPhone(page, 'android', account)
  await visitor.arrive()
  const sent = page.waitForRequest('/api/auth/sign-in/social')
  await visitor.button('continue-with-google').click()
  const { idToken } = (await sent).postDataJSON()
  expect(JSON.parse(idToken.token)).toEqual({ clientId: 'client', nonce: idToken.nonce })
  expect(idToken.nonce).toMatch(/^[\w-]{43}$/)
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
})

test('a desktop application that cannot sign in says so', async ({ page, visitor, service }) => {
  await page.addInitScript((apiOrigin) => {
    localStorage.setItem('quenzoEndpoint', apiOrigin)
    window.quenzoDesktop = { platform: 'darwin', signIn: async () => ({ ok: false, error: 'unavailable' }) }
  }, service.origin)
  await visitor.arrive()
  await visitor.button('continue-with-github').click()
  await expect(visitor.message('desktop-auth-unavailable')).toBeVisible()
})
