import { writeElsewhere } from '../notes/writing.ts'
import { expect, test } from './journey.ts'
import { nameOf, Visitor } from './Visitor.ts'

test.describe(() => {
  // Between the two sessions, requests of the first tab are refused.
  test.use({ expectedErrors: [/status of 401/] })

  test('a tab that shows one user goes over to the next, who has signed in from another tab', async ({
    page,
    context,
    language,
    visitor,
    account,
  }) => {
    const next = { ...account, email: `next-${account.email}` }
    await visitor.register(next)
    await visitor.register(account)
    await visitor.openToTheEnd()
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()

    const other = new Visitor(await context.newPage(), language)
    await other.arrive()
    await other.signIn(next.email, next.password)
    await expect(other.userMenu(nameOf(next))).toBeVisible()

    await page.bringToFront()
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expect(visitor.userMenu(nameOf(next))).toBeVisible()
  })

  test('the welcome of a new account gives way to who has signed in since', async ({
    page,
    context,
    language,
    visitor,
    account,
  }) => {
    const next = { ...account, email: `next-${account.email}` }
    await visitor.register(next)
    await context.clearCookies()
    await visitor.signUp(account)
    await expect(page.getByRole('dialog')).toContainText(account.email)
    const other = new Visitor(await context.newPage(), language)
    await other.arrive()
    await other.signIn(next.email, next.password)
    await expect(other.userMenu(nameOf(next))).toBeVisible()
    await page.reload()
    await expect(visitor.userMenu(nameOf(next))).toBeVisible()
  })

  test('who signs in where somebody else had to leave begins with their own notes', async ({
    page,
    context,
    visitor,
    account,
  }) => {
    const next = { ...account, email: `next-${account.email}` }
    await visitor.register(next)
    await writeElsewhere(page, 'Buy bread')
    await visitor.register(account)
    await page.goto('/resources?folder=Garden', { waitUntil: 'networkidle' })
    await context.clearCookies()
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await visitor.signIn(next.email, next.password)
    await expect(page.getByText('Buy bread')).toBeVisible()
    await expect(page).toHaveURL('/')
  })
})

test('the welcome of a new account waits for its user', async ({ page, visitor, account }) => {
  await visitor.signUp(account)
  await expect(page.getByRole('dialog')).toContainText(account.email)
  const answer = page.waitForResponse('**/get-session')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await answer
  await page.reload()
  await visitor.button('continue-to-quenzo').click()
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
})
