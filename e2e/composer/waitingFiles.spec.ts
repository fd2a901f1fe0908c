import { expect, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { holdBack } from '../feed/reading.ts'
import { askElsewhere, deleteElsewhere, writeElsewhere } from '../notes/writing.ts'
import { beginDrawing } from './beginDrawing.ts'
import { picture } from './picture.ts'
import { Writer } from './Writer.ts'

test.use({
  expectedErrors: [
    /Failed to (load resource|upload|send|save|sync|use workers)|was not sent|ERR_FAILED|ERR_INTERNET_DISCONNECTED|status of 401/,
  ],
})

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

const uploads = '**/api/file/upload'
const tile = (visitor: Visitor) =>
  visitor.page.locator('.composer').getByRole('button', { name: `${visitor.text('preview')} · beans.png` })
const uploadAgain = (visitor: Visitor) => visitor.button('upload-again')

test('a file that could not be uploaded waits for the next composer, also on another day', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await page.route(uploads, (route) => route.abort())
  await writer.write('Sown today')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(uploadAgain(visitor)).toBeVisible()
  if (visitor.isOnPhone) await page.keyboard.press('Escape')
  else await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(tile(visitor)).toBeHidden()
  await page.goto('/')
  await writer.begin()
  await expect(uploadAgain(visitor)).toBeVisible()

  await page.unroute(uploads)
  await page.reload()
  await writer.begin()
  await expect(tile(visitor)).toBeVisible()
  await expect(uploadAgain(visitor)).toBeHidden()
  await writer.send()
  await expect(writer.card('Sown today').getByRole('button', { name: /beans.png/ })).toBeVisible()
  await page.reload()
  await writer.begin()
  await expect(writer.text).toBeFocused()
  await expect(tile(visitor)).toBeHidden()
})

test('"Send" uploads once more what got no answer, the note waits for it, and the file is stored once', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await page.route(uploads, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await writer.write('Sown today')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(uploadAgain(visitor)).toBeVisible()
  await writer.text.focus()
  await writer.send()
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await page.unroute(uploads)
  await writer.send()
  await expect(writer.card('Sown today').getByRole('button', { name: /beans.png/ })).toBeVisible()
  expect((await askElsewhere(page, 'attachment.list')).items).toHaveLength(1)
})

test('a photo that is added without a connection is uploaded once it is back, and holds back no "Send"', async ({
  page,
  context,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Letter from school')
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(visitor.message('files-wait-for-connection')).toBeVisible()
  await expect(uploadAgain(visitor)).toBeVisible()
  const upload = await holdBack(page, /file\/upload/)
  await context.setOffline(false)
  await upload.asked
  await writer.text.focus()
  await writer.send()
  await expect(writer.card('school').getByText(visitor.text('on-its-way'))).toBeVisible()
  upload.release()
  await expect(writer.card('school').getByText(visitor.text('on-its-way'))).toBeHidden()
  await expect(writer.card('school').getByRole('button', { name: /beans.png/ })).toBeVisible()
})

test('without a connection, a note waits in its list for its photo, and the next one is written', {
  tag: '@phone',
}, async ({ page, context, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Letter from school')
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(uploadAgain(visitor)).toBeVisible()
  await writer.text.focus()
  await writer.send()
  const isOnItsWay = writer.card('school').getByText(visitor.text('on-its-way'))
  await expect(isOnItsWay).toBeVisible()
  await writer.write('Car is on level 3')
  await writer.send()
  await expect(page.getByRole('article')).toHaveText([/level 3/, /school/])

  // The network answers only some time after the phone has joined it.
  const service = /\/(api|trpc)\//
  await page.route(service, (route) => route.abort())
  const isMissed = page.waitForEvent('requestfailed', (request) => /get-session/.test(request.url()))
  await context.setOffline(false)
  await isMissed
  await page.unroute(service)
  await expect(isOnItsWay).toBeHidden()
  await expect(writer.card('school').getByRole('button', { name: /beans.png/ })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('article')).toHaveText([/level 3/, /school/])
  await expect(page.getByRole('article').getByRole('button', { name: /beans.png/ })).toHaveCount(1)
  await writer.begin()
  await expect(writer.text).not.toContainText('school')
})

test('notes that wait with their photos for a connection are sent after the page was closed', {
  tag: '@phone',
}, async ({ page, context, visitor }) => {
  const writer = new Writer(visitor)
  await writer.begin()
  if (visitor.isOnPhone) await page.keyboard.press('Escape')
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  for (const name of ['First', 'Second']) {
    await writer.write(`${name} blackboard`)
    await writer.addFiles('upload-as-attachment', picture(`${name}.png`))
    await expect(uploadAgain(visitor)).toBeVisible()
    await writer.text.focus()
    await writer.send()
    await expect(writer.card(name).getByText(visitor.text('on-its-way'))).toBeVisible()
  }
  await page.goto('about:blank')
  await context.setOffline(false)
  await page.goto('/')
  await expect(page.getByRole('article')).toHaveText([/Second blackboard/, /First blackboard/])
  for (const name of ['First', 'Second']) {
    await expect(writer.card(name).getByRole('button', { name: new RegExp(`${name}.png`) })).toBeVisible()
  }
  await expect(page.getByText(visitor.text('on-its-way'))).toHaveCount(0)
  await writer.begin()
  await expect(writer.text).not.toContainText('blackboard')
})

test('a photo that came back with its note stays there once it is uploaded', async ({
  page,
  context,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Blackboard')
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(uploadAgain(visitor)).toBeVisible()
  await writer.text.focus()
  await writer.send()
  await expect(writer.card('Blackboard').getByText(visitor.text('on-its-way'))).toBeVisible()
  await page.goto('about:blank')
  await context.setOffline(false)
  await page.route(uploads, (route) => route.abort())
  await page.goto('/')
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await expect(uploadAgain(visitor)).toBeVisible()

  await page.unroute(uploads)
  await uploadAgain(visitor).click()
  await expect(visitor.button('insert-context')).toBeVisible()
  await page.reload()
  await expect(writer.text).toHaveText('Blackboard')
  await expect(tile(visitor)).toBeVisible()
})

test('a note that waited with its photo in another window is sent although the editor is open already', async ({
  page,
  context,
  visitor,
}) => {
  const other = await context.newPage()
  await other.goto('/')
  const writer = new Writer(new Visitor(other, 'en'))
  await writer.begin()
  await other.waitForLoadState('networkidle')
  await context.setOffline(true)
  await writer.write('Blackboard')
  await writer.addFiles('upload-as-attachment', picture('board.png'))
  await expect(uploadAgain(writer.visitor)).toBeVisible()
  await writer.text.focus()
  await writer.send()
  await expect(writer.card('Blackboard')).toBeVisible()
  await other.goto('about:blank')
  await other.close()

  await context.setOffline(false)
  // A window that is reloaded waits some seconds before it takes over what others have left.
  await page.reload()
  const here = new Writer(visitor)
  await here.write('Next lecture')
  await expect(here.card('Blackboard').getByRole('button', { name: /board.png/ })).toBeVisible()
  await expect(here.text).toContainText('Next lecture')
})

test('a note is in its list while its photo is being uploaded', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const upload = await holdBack(page, /file\/upload/)
  await writer.write('Sown today')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(tile(visitor)).toBeVisible()
  await writer.text.focus()
  await writer.send()
  const card = writer.card('Sown today')
  await expect(card.getByText(visitor.text('on-its-way'))).toBeVisible()
  await expect(card.getByRole('button', { name: /beans.png/ })).toBeVisible()
  upload.release()
  await expect(card.getByText(visitor.text('on-its-way'))).toBeHidden()
  await expect(card.getByRole('button', { name: /beans.png/ })).toBeVisible()
})

test('who writes on while "Send" waits for a picture in the text finds all words there', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const upload = await holdBack(page, /file\/upload/)
  await writer.write('Sown today')
  await writer.addFiles('insert-into-content', picture('beans.png'))
  await upload.asked
  await writer.text.focus()
  await writer.send()
  await page.keyboard.type('Buy mi')
  await expect(visitor.message('note-not-sent')).toBeVisible()
  upload.release()
  await expect(writer.text.getByRole('button', { name: visitor.text('preview') })).toBeVisible()
  await page.keyboard.type('lk')
  await expect(writer.text).toContainText(/Sown today.*Buy milk/s)
  await expect(page.getByRole('article')).toHaveCount(0)
})

test('files that were not uploaded return in their order', async ({ page, visitor }) => {
  const names = ['sow', 'water', 'weed', 'pick', 'cook', 'eat'].map((name) => `${name}.png`)
  const writer = new Writer(visitor)
  await page.route(uploads, (route) => route.abort())
  await writer.begin()
  await writer.addFiles('upload-as-attachment', ...names.map((name) => picture(name)))
  await expect(uploadAgain(visitor)).toHaveCount(names.length)
  await page.reload()
  const tiles = page.locator('.composer').getByRole('button', { name: /· \w+\.png/ })
  await expect(tiles).toHaveCount(names.length)
  for (const [index, name] of names.entries())
    await expect(tiles.nth(index)).toHaveAccessibleName(new RegExp(name))
})

test('photos keep their order on another page and after a reload, as they were added or moved', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const ended: string[] = []
  await page.route(uploads, async (route) => {
    const name = /\w+\.png/.exec(String(route.request().postDataBuffer()))?.[0] ?? ''
    if (name === 'water.png' && ended.length < 2) return route.abort()
    await expect.poll(() => name === 'weed.png' || ended.length > 0).toBe(true)
    await route.continue()
    await page.waitForResponse(uploads)
    ended.push(name)
  })
  const tiles = page.locator('.composer').getByRole('button', { name: /· \w+\.png/ })
  const order = async () => {
    await expect(tiles).toHaveCount(3)
    return Promise.all(
      (await tiles.all()).map(async (tile) => /\w+(?=\.png)/.exec(await tile.ariaSnapshot())?.[0]),
    )
  }
  await writer.write('Sown today')
  await writer.addFiles(
    'upload-as-attachment',
    ...['sow', 'water', 'weed'].map((name) => picture(`${name}.png`)),
  )
  await expect(uploadAgain(visitor)).toHaveCount(1)
  await expect.poll(() => ended).toEqual(['weed.png', 'sow.png'])
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  expect(await order()).toEqual(['sow', 'water', 'weed'])
  await page.reload()
  expect(await order()).toEqual(['sow', 'water', 'weed'])

  await tiles.last().hover()
  await page.mouse.down()
  const first = await tiles.first().boundingBox()
  await page.mouse.move((first?.x ?? 0) + 5, (first?.y ?? 0) + 20, { steps: 10 })
  await page.mouse.up()
  await expect.poll(order).toEqual(['weed', 'sow', 'water'])
  await page.reload()
  expect(await order()).toEqual(['weed', 'sow', 'water'])
})

test('a photo is there although the phone was turned while it was chosen', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  await page.setViewportSize({ width: 844, height: 390 })
  await page.goto('/')
  await visitor.button('upload-file').click()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: visitor.text('upload-as-attachment') }).click()
  const chooser = await choosing
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(visitor.button('new-note')).toBeVisible()
  await chooser.setFiles(picture('beans.png'))
  const writer = new Writer(visitor)
  await writer.text.click()
  await page.keyboard.type('Sown today')
  await writer.send()
  await expect(writer.card('Sown today').getByRole('button', { name: /beans.png/ })).toBeVisible()
})

test('a drawing that could not be uploaded waits once, however often people try', async ({
  page,
  visitor,
}) => {
  await page.route(uploads, (route) => route.abort())
  await beginDrawing(new Writer(visitor))
  for (const attempt of [1, 2]) {
    await visitor.button('done').click()
    await expect(visitor.message('drawing-not-saved')).toHaveCount(attempt)
  }
  await visitor.button('cancel').click()
  await expect(page.getByText(visitor.text('delete-unsaved-drawing'))).toBeVisible()
  await page.unroute(uploads)
  await page.reload()
  await expect(visitor.button('edit-drawing')).toHaveCount(1)
  await expect(uploadAgain(visitor)).toBeHidden()
})

test('a file for a note that was deleted for good goes into the next new note', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Beans')
  await page.goto('/')
  await page.route(uploads, (route) => route.abort())
  await writer.choose(writer.card('Beans'), visitor.text('edit'))
  await expect(writer.text).toBeFocused()
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(uploadAgain(visitor)).toBeVisible()
  await page.unroute(uploads)
  await deleteElsewhere(page, id)
  await page.goto('/')
  await expect(tile(visitor)).toBeVisible()
  await expect(uploadAgain(visitor)).toBeHidden()
})

test('a file goes on into the composer that is open, and never into the note after it', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const { promise: isAsked, resolve: ask } = Promise.withResolvers<void>()
  await page.route(uploads, async (route) => {
    await isAsked
    await route.continue()
  })
  await writer.write('With beans')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(tile(visitor)).toBeHidden()
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  await writer.begin()
  await expect(tile(visitor)).toBeVisible()
  await writer.send()
  ask()
  await expect(writer.card('With beans').getByRole('button', { name: /beans.png/ })).toBeVisible()
  await expect(writer.card('With beans').getByText(visitor.text('on-its-way'))).toBeHidden()
  await page.reload()
  await writer.begin()
  await expect(writer.text).toBeFocused()
  await expect(tile(visitor)).toBeHidden()
})

test('a photo for the text of a composer that closes during the upload stands below the text of the next one', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const upload = await holdBack(page, /file\/upload/)
  await writer.write('With beans')
  await writer.addFiles('insert-into-content', picture('beans.png'))
  await upload.asked
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  await writer.begin()
  await expect(tile(visitor)).toBeVisible()
  const isUploaded = page.waitForResponse(uploads)
  upload.release()
  await isUploaded
  await expect(visitor.button('insert-context')).toBeVisible()
  await writer.send()
  await expect(writer.card('With beans').getByRole('button', { name: /beans.png/ })).toBeVisible()
})

test('a photo below the text is still there after it was put into the text and deleted from it', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('With beans')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await visitor.button('insert-context').click()
  const inText = writer.text.getByRole('button', { name: visitor.text('preview') })
  await expect(inText).toBeVisible()
  await expect.poll(() => writer.storedText()).toContain('/api/file/')
  await page.keyboard.press('ControlOrMeta+z')
  await expect(inText).toBeHidden()
  await page.reload()
  await expect(writer.text).toHaveText('With beans')
  await expect(tile(visitor)).toBeVisible()
  await writer.text.click()
  await writer.send()
  await expect(writer.card('With beans').getByRole('button', { name: /beans.png/ })).toBeVisible()
})

test('a session that ends during an upload says so, and the upload goes on after the sign-in', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await writeElsewhere(page, 'Garden')
  await page.reload()
  const writer = new Writer(visitor)
  await writer.choose(writer.card('Garden'), visitor.text('edit'))
  await expect(page.getByRole('dialog')).toContainText('Garden')
  await page.route(
    uploads,
    async (route) => {
      await context.clearCookies()
      await route.fulfill({ status: 401, json: { error: 'Unauthorized' } })
    },
    { times: 1 },
  )
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(visitor.message('signed-out-during-upload')).toBeVisible()
  await visitor.signIn(account.email, account.password)
  await writer.begin()
  await expect(tile(visitor), 'it belongs to another note').toBeHidden()
  await writer.choose(writer.card('Garden'), visitor.text('edit'))
  await expect(tile(visitor)).toBeVisible()
  await expect(uploadAgain(visitor)).toBeHidden()
  await writer.send()
  await expect(writer.card('Garden').getByRole('button', { name: /beans.png/ })).toBeVisible()
})

test('signing out asks before it erases a file that is not uploaded', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await page.route(uploads, (route) => route.abort())
  await writer.begin()
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await expect(uploadAgain(visitor)).toBeVisible()
  await visitor.signOut()
  const question = page.getByRole('dialog', { name: visitor.text('unsent-files') })
  await question.getByRole('button', { name: visitor.text('cancel') }).click()
  await expect(question).toBeHidden()
  await expect(tile(visitor)).toBeVisible()
})
