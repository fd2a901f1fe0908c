import { newestMails } from '../../service/accounts/newestMails.ts'
import { expect, inEachLanguage, test } from './journey.ts'
import { nameOf } from './Visitor.ts'

test.use({ serviceSettings: { verifyEmail: true } })

inEachLanguage(() => {
  test('the page signs in by itself once the mailed link is opened', async ({
    page,
    context,
    visitor,
    account,
    service,
  }) => {
    await visitor.signUp(account)
    await expect(page.getByRole('dialog')).toContainText(account.email)
    const [mail] = newestMails(service.dataFolder, account.email)
    const mailbox = await context.newPage()
    await mailbox.goto(mail?.text.split('\n').at(-1) ?? '')
    await page.bringToFront()
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
  })
})
