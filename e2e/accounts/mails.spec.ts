import { newestMails } from '../../service/accounts/newestMails.ts'
import { expect, inEachLanguage, test } from './journey.ts'
import { nameOf } from './Visitor.ts'

const mailedLink = (dataFolder: string, email: string) =>
  newestMails(dataFolder, email)[0]?.text.split('\n').at(-1) ?? ''

inEachLanguage(() => {
  test('a forgotten password is replaced through a mailed link', async ({
    page,
    visitor,
    account,
    service,
  }) => {
    await visitor.register(account)
    await visitor.arrive()
    await visitor.button('forgot-password').click()
    await visitor.field('email').fill(account.email)
    await visitor.button('send-reset-link').click()
    await expect(page.getByRole('status')).toContainText(visitor.text('ask-for-reset-link'))

    await page.goto(mailedLink(service.dataFolder, account.email))
    await page.getByLabel('New password', { exact: true }).fill('battery')
    await page.getByRole('button', { name: 'Update password' }).click()
    await expect(page.getByRole('alert')).toHaveText('Password must be at least 8 characters')
    await page.getByLabel('New password', { exact: true }).fill('battery staple')
    await page.getByLabel('Confirm new password').fill('battery staple')
    // As some password managers do.
    await page.locator('form').evaluate((form: HTMLFormElement) => form.submit())
    await page.getByRole('button', { name: 'Update password' }).click()
    await page.getByRole('link', { name: 'Go to sign in' }).click()

    await visitor.signIn(account.email, 'battery staple')
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  })
})
