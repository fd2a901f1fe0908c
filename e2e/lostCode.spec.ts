import { expect, test } from './accounts/journey.ts'

test.use({ expectedErrors: [/ERR_FAILED|dynamically imported module/] })

for (const { outage, steps } of [
  { outage: 'its code is lost', steps: ['page', 'page', 'error'] },
  { outage: 'the service is away', steps: ['page', 'error'] },
])
  test(`a screen reloads the page once before it shows an error, if that can help: ${outage}`, async ({
    page,
  }) => {
    const seen: string[] = []
    page.on('domcontentloaded', () => seen.push('page'))
    page.on('console', (message) => {
      if (message.text().startsWith('[ui] render error')) seen.push('error')
    })
    await page.route('**/assets/session-*.js', (route) => route.abort())
    if (steps.length < 3)
      await page.route('/', (route) =>
        route.request().method() === 'HEAD' ? route.abort() : route.continue(),
      )
    await page.goto('/signin')
    await expect(page.getByRole('alert')).toBeVisible()
    expect(seen).toEqual(steps)
  })

test('who declines that reload keeps the rest of the application, and can still choose it', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.route(/\/(Statistics|Resources)Page-[^/]*\.js$/, (route) => route.abort())
  await page.goto('/', { waitUntil: 'networkidle' })
  await page.evaluate(() => window.addEventListener('beforeunload', (event) => event.preventDefault()))
  let questions = 0
  page.on('dialog', (dialog) => {
    questions += 1
    return dialog.dismiss()
  })
  for (const title of ['resources', 'analytics']) {
    await page.getByRole('link', { name: visitor.text(title), exact: true }).click()
    await expect(visitor.message('not-loaded')).toBeVisible()
    await expect(visitor.message('not-loaded')).toBeHidden()
  }
  expect(questions).toBe(1)
})

test('a form keeps what is typed when icons and messages are lost', async ({ page, visitor }) => {
  const lost: string[] = []
  await page.route(/\/(brand-google|StandaloneToasts|Toaster)-[^/]*\.js$/, (route) => {
    lost.push(route.request().url())
    return route.abort()
  })
  await page.goto('/signin')
  const field = visitor.field('username-or-email')
  await field.fill('ada')
  await expect.poll(() => lost.length).toBeGreaterThan(1)
  // Long enough for a reload that would empty the form.
  await page.waitForTimeout(300)
  await expect(field).toHaveValue('ada')
})
