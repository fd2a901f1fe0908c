import { expect, test } from '../accounts/journey.ts'
import { withRefusedMicrophone } from '../microphone.ts'

test.use({ launchOptions: withRefusedMicrophone })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a refused microphone is explained', async ({ page, visitor }) => {
  await page.goto('/')
  await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  await expect(page.getByRole('alert')).toHaveText(visitor.text('microphone-blocked'))
  await visitor.button('cancel').click()
  await expect(page.getByRole('dialog')).toBeHidden()
})
