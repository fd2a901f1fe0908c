import { expect, test } from '../accounts/journey.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { withMicrophone } from '../microphone.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { openBlog } from './blogging.ts'

test.use({ launchOptions: withMicrophone, expectedErrors: [/setProfilePublication/] })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a recording goes on when publishing a note asks a question at last', async ({
  page,
  visitor,
  context,
}) => {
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
  await expect(clock).toContainText('00:01')
  publishing.release()
  await expect(clock).toContainText('00:04')
  await visitor.button('stop').click()
  await visitor.button('save').click()
  await expect(page.getByText(visitor.text('publish-protection-warning').split('\n')[0] ?? '')).toBeVisible()
})
