import { expect, test } from '../accounts/journey.ts'
import { holdBack } from '../feed/reading.ts'
import { withMicrophone } from '../microphone.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { Writer } from './Writer.ts'

test.use({
  launchOptions: withMicrophone,
  expectedErrors: [/Failed to (load resource|upload)/],
})

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a recording that is saved after the session has ended is there once', async ({
  page,
  visitor,
  account,
  context,
}) => {
  await context.grantPermissions(['microphone'])
  await page.goto('/')
  await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  await expect(page.getByRole('timer')).toContainText(/00:0[1-9]/)
  await visitor.button('stop').click()
  // Only the upload meets the ended session: any other request would lead to the sign-in before "Save" is clicked.
  await page.route(
    '**/api/file/upload',
    async (route) => {
      await context.clearCookies()
      const { cookie: _, ...headers } = await route.request().allHeaders()
      await route.continue({ headers })
    },
    { times: 1 },
  )
  await visitor.button('save').click()
  await visitor.signIn(account.email, account.password)
  const recordings = page.getByRole('button', { name: visitor.text('play') })
  await expect(recordings.first()).toBeVisible()
  await expect(recordings).toHaveCount(1)
})

test('a voice note is recorded, uploaded again after a failure, sent, and played from its card', {
  tag: '@phone',
}, async ({ page, visitor, context }) => {
  await context.grantPermissions(['microphone'])
  await page.goto('/')
  const writer = new Writer(visitor)
  if (visitor.isOnPhone) await visitor.button('new-note').click({ delay: 700 })
  else await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  const clock = page.getByRole('timer')
  await expect(clock).toContainText(/00:0[2-9]/)
  const question = page.waitForEvent('dialog')
  const leaving = page.evaluate(() => window.location.reload())
  await (await question).dismiss()
  await leaving
  await page.keyboard.press('Escape')
  await visitor.button('stop').click()
  await page.keyboard.press('Escape')
  await expect(clock, 'only its buttons close a recording').toBeVisible()
  // A search would lie above its buttons.
  await page.keyboard.press('Control+k')

  await page.route('**/api/file/upload', (route) => route.fulfill({ status: 500, json: {} }), { times: 1 })
  await visitor.button('save').click()
  await visitor.button('upload-again').click()
  await expect(visitor.button('upload-again')).toBeHidden()
  await writer.text.click()
  await page.keyboard.type('Listen')
  await writer.send()

  const card = writer.card('Listen')
  await expect(card.getByText(/^00:0[2-9]$/)).toBeVisible()
  await card.getByRole('button', { name: visitor.text('play') }).click()
  await expect(card.getByRole('button', { name: visitor.text('pause') })).toBeVisible()
  await expect(card.getByText(/^0?0:01$/)).toBeVisible()
  const length = await card.locator('audio').evaluate((audio: HTMLAudioElement) => audio.duration)
  expect(length, 'the file says how long it is').toBeLessThan(60)
})

test('the first voice note can be recorded without a connection', { tag: '@phone' }, async ({
  page,
  visitor,
  context,
}) => {
  await context.grantPermissions(['microphone'])
  const files = [/AudioRecorderDialog.*css$/, /AudioRecorderDialog.*js$/]
  const recorder = files.map((file) =>
    page.waitForEvent('requestfinished', (request) => file.test(request.url())),
  )
  await page.goto('/')
  await Promise.all(recorder)
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  if (visitor.isOnPhone) await visitor.button('new-note').click({ delay: 700 })
  else await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  await expect(page.getByRole('timer')).toContainText(/00:0[1-9]/)
  await visitor.button('stop').click()
  await visitor.button('save').click()
  await expect(visitor.button('upload-again')).toBeVisible()
  await context.setOffline(false)
  await expect(visitor.button('upload-again')).toBeHidden()
})

test('a voice note does not join the unsent words of another note', { tag: '@phone-only' }, async ({
  page,
  visitor,
  context,
}) => {
  await context.grantPermissions(['microphone'])
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Room 2')
  await page.keyboard.press('Escape')
  await expect(writer.text).toBeHidden()
  await writer.newNote.click({ delay: 700 })
  await visitor.button('grant-microphone-permission').click()
  await expect(page.getByRole('timer')).toContainText(/00:0[1-9]/)
  await visitor.button('stop').click()
  await visitor.button('save').click()
  const recording = page.getByRole('button', { name: visitor.text('play') })
  await expect(page.getByRole('article').filter({ has: recording })).toHaveText(/^(?!.*Room 2)/s)
  await writer.begin()
  await expect(writer.text).toHaveText('Room 2')
  await expect(page.getByRole('dialog').locator(recording)).toHaveCount(0)
})

test('a recording is given up only after a question, and waits for its note after the tab was closed', async ({
  page,
  visitor,
  context,
}) => {
  await context.grantPermissions(['microphone'])
  await page.goto('/')
  await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  await expect(page.getByRole('timer')).toContainText(/00:1/)
  page.once('dialog', (leaving) => leaving.accept())
  await page.reload()
  const composer = page.locator('.composer')
  await expect(composer.getByText(/^00:(0[5-9]|1)/)).toBeVisible()
  await composer.getByRole('button', { name: visitor.text('play') }).click()
  await expect(composer.getByRole('button', { name: visitor.text('pause') })).toBeVisible()

  await visitor.button('recording').click()
  await expect(page.getByRole('timer')).toContainText(/00:0[1-9]/)
  await visitor.button('stop').click()
  await visitor.button('cancel').click()
  const question = page.getByRole('dialog', { name: visitor.text('delete') })
  await question.getByRole('button', { name: visitor.text('delete') }).click()
  await expect(page.getByRole('timer')).toBeHidden()
})

test('a recording goes on when the recycle bin is emptied at last', async ({ page, visitor, context }) => {
  await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Old news') })
  await context.grantPermissions(['microphone'])
  await page.goto('/trash')
  const emptying = await holdBack(page, /note\.emptyTrash/)
  await visitor.button('empty-trash').click()
  await visitor.button('empty-notes-only').click()
  await emptying.asked
  await page.keyboard.press('Escape')
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  const clock = page.getByRole('timer')
  await expect(clock).toContainText(/00:0[1-9]/)
  emptying.release()
  await expect(visitor.message('delete-success')).toBeVisible()
  await expect(clock).toContainText(/00:(0[5-9]|[1-5])/)
})
