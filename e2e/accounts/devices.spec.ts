import { expect, test } from './journey.ts'

test('a device gets access once its user has signed in and agreed, until it is taken back', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.context().clearCookies()
  const device = async (path: string, form: Record<string, string>) =>
    (await page.request.post(path, { form, failOnStatusCode: false })).json()
  const begun = await device('/oauth/device/code', {
    client_id: 'Kitchen display',
    scope: 'note:read note:write',
  })

  await page.goto(new URL(begun.verification_uri_complete).href)
  await visitor.signIn(account.email, account.password)
  await expect(
    page.getByText(visitor.text('activate-wants-access', { client: 'Kitchen display' })),
  ).toBeVisible()
  await expect(page.getByText(begun.user_code, { exact: true })).toBeVisible()
  await visitor.button('activate-approve').click()
  await expect(page.getByRole('heading', { name: visitor.text('activate-approved-title') })).toBeVisible()

  const grant_type = 'urn:ietf:params:oauth:grant-type:device_code'
  const { access_token } = await device('/oauth/token', { grant_type, device_code: begun.device_code })
  const write = () =>
    fetch(new URL('/trpc/note.create', page.url()), {
      method: 'POST',
      headers: { authorization: `Bearer ${access_token}`, 'content-type': 'application/json' },
      body: JSON.stringify({ json: { content: 'Buy milk' } }),
    })
  expect((await write()).status).toBe(200)
  await page.goto('/')
  await expect(page.getByText('Buy milk')).toBeVisible()

  await page.goto('/settings?tab=tokens')
  const row = page.locator('.token-row', { hasText: 'Kitchen display' })
  await row.getByRole('button', { name: visitor.text('delete-token') }).click()
  await visitor.button('confrim').click()
  await expect(row).toBeHidden()
  expect((await write()).status).toBe(401)
})
