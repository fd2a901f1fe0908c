import { expect, test } from '../accounts/journey.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

test('a first visit announces what is new, once', async ({ page, visitor }) => {
  const notice = page.getByRole('button', { name: /^New version v1/ })
  await notice.click()
  const notes = page.getByRole('dialog', { name: 'Release notes' })
  await expect(notes.getByText('Latest')).toBeVisible()
  const newest = notes.getByRole('button', { name: /Latest/ })
  await newest.click()
  await expect(newest).toHaveAttribute('aria-expanded', 'false')
  await page.goBack()
  await expect(notes).toBeHidden()

  await page.reload()
  await expect(visitor.button('report-a-problem')).toBeVisible()
  await expect(notice).toBeHidden()
})

test('the about page leads to the licences', async ({ page, visitor }) => {
  await page.goto('/settings?tab=about')
  const link = page.getByRole('link', { name: visitor.text('view-licenses') })
  const licences = await page.request.get((await link.getAttribute('href')) ?? '')
  expect(licences.headers()['content-type']).toContain('text/plain')
  const text = await licences.text()
  expect(text).toContain('## react ')
  expect(text).toContain('## Icons')
})

test('cleared caches load the page again, and keep the session', async ({ page, visitor }) => {
  await page.goto('/settings?tab=about')
  await page.evaluate(() => caches.open('old'))
  const reload = page.waitForEvent('load')
  await visitor.button('clear-cache').click()
  await reload
  await expect(visitor.button('clear-cache')).toBeVisible()
  expect(await page.evaluate(() => caches.keys())).toEqual([])
})

test('without a host for them, the page of downloads offers none', async ({ page, visitor }) => {
  await page.context().clearCookies()
  await page.goto('/downloads/')
  await expect(page.getByText(visitor.text('no-client-downloads'))).toBeVisible()
})
