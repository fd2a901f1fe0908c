import { expect, test } from '../accounts/journey.ts'
import { picture } from './picture.ts'
import { Writer } from './Writer.ts'

test.use({ expectedErrors: [/Failed to (load resource|upload)/] })

test('a note takes along the pictures in its text that still upload, and waits for one that fails', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  const { promise: isAsked, resolve: ask } = Promise.withResolvers<void>()
  await page.route('**/api/file/upload', async (route) => {
    await isAsked
    if (route.request().postData()?.includes('broken')) await route.fulfill({ status: 500, json: {} })
    else await route.continue()
  })
  await writer.write('Look at this')
  await writer.addFiles('insert-into-content', picture('beans.png'), picture('broken.png'))
  await page.keyboard.type(' and that')
  await writer.send()
  await expect(visitor.button('send').last()).toBeDisabled()
  ask()
  await expect(visitor.message('operation-failed')).toBeVisible()
  const card = writer.card('Look at this')
  await expect(card).toBeHidden()
  await page.unroute('**/api/file/upload')
  await visitor.button('upload-again').click()
  await expect(visitor.button('upload-again')).toBeHidden()
  await writer.text.focus()
  await writer.send()
  await expect(card).toContainText('and that')
  await expect(card.getByRole('button', { name: visitor.text('preview') })).toHaveCount(2)
  await writer.begin()
  await expect(writer.text.locator('img')).toHaveCount(0)
})
