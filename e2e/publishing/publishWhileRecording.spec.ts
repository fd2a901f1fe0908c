import { expect, test } from '../accounts/journey.ts'
import { nameOf } from '../accounts/Visitor.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { withMicrophone } from '../microphone.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { openBlog } from './blogging.ts'

test.use({ launchOptions: withMicrophone, expectedErrors: [/setProfilePublication|status of 401/] })

/** Publishing a note asks a question at last. */
test.beforeEach(async ({ page, visitor, account, context }) => {
  await visitor.register(account)
  await context.grantPermissions(['microphone'])
  await openBlog(page)
  const id = await writeElsewhere(page, 'Low water')
  await page.goto('/', { waitUntil: 'networkidle' })
  await callElsewhere(page, 'note.shareNote', { id, isCancel: false, password: '123456' })
  const publishing = await holdBack(page, /note\.setProfilePublication/)
  await choose(visitor, page.getByRole('article'), 'publish-to-profile')
  await publishing.asked
  await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  const clock = page.getByRole('timer')
  await expect(clock).toContainText(/00:0[1-9]/)
  publishing.release()
  await expect(clock).toContainText(/00:(0[4-9]|[1-5])/)
})

test('a recording goes on, and the question comes after it', async ({ page, visitor }) => {
  await visitor.button('stop').click()
  await visitor.button('save').click()
  await expect(page.getByText(visitor.text('publish-protection-warning').split('\n')[0] ?? '')).toBeVisible()
})

test('the question is not asked above the sign-in screen once the session has ended', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await context.clearCookies()
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await visitor.signIn(account.email, account.password)
  await expect(visitor.userMenu(nameOf(account))).toBeVisible()
})
