import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { largePicture, picture } from './picture.ts'
import { Writer } from './Writer.ts'

test.use({ expectedErrors: [/Failed to (load resource|upload)/] })

test.beforeEach(({ visitor, account }) => visitor.register(account))

/** Drops files onto an element, as from the desktop. */
async function dropFiles(target: Locator, files: ReturnType<typeof picture>[]) {
  const given = files.map(({ buffer, ...file }) => ({ ...file, content: buffer.toString('base64') }))
  await target.evaluate(async (element, files) => {
    const dataTransfer = new DataTransfer()
    for (const { name, mimeType, content } of files) {
      const bytes = Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0))
      dataTransfer.items.add(new File([bytes], name, { type: mimeType }))
    }
    const { left, bottom } = element.getBoundingClientRect()
    const place = { clientX: left + 5, clientY: bottom - 2, bubbles: true, cancelable: true, dataTransfer }
    element.dispatchEvent(new DragEvent('dragover', place))
    element.dispatchEvent(new DragEvent('drop', place))
  }, given)
}

test('pictures dropped on a line upload into the text, get a size and a caption, and stay there', async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Before', 'After')
  const line = writer.text.getByText('Before')
  await expect(page.locator('.block-handles')).toBeAttached()

  let isFailing = true
  await page.route('**/api/file/upload', async (route) => {
    if (isFailing) await route.fulfill({ status: 413, json: { error: 'A file may have at most 1 MB' } })
    else await route.continue()
  })
  await dropFiles(line, [picture('beans.png')])
  await expect(page.getByText('A file may have at most 1 MB')).toBeVisible()
  isFailing = false
  const choosing = page.waitForEvent('filechooser')
  await writer.text.getByRole('button', { name: visitor.text('add-image') }).click()
  await (await choosing).setFiles(largePicture('beans.png'))

  const image = writer.text.getByRole('button', { name: visitor.text('preview') })
  await image.click()
  const preview = page.getByRole('dialog', { name: visitor.text('preview') })
  await preview.getByRole('button', { name: visitor.text('zoom-in') }).click()
  await expect(preview.getByText('150%')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(preview).toBeHidden()
  await page
    .getByRole('toolbar')
    .getByRole('button', { name: visitor.text('caption') })
    .click()
  await page.keyboard.type('Beans in May')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.type('!')
  await image.hover()
  const box = await image.boundingBox()
  if (!box) throw new Error('No picture')
  // The picture is higher than the composer.
  const y = 250
  await page.mouse.move(box.x + box.width - 5, y)
  await page.mouse.down()
  await page.mouse.move(box.x + box.width - 105, y, { steps: 4 })
  await page.mouse.up()
  await expect.poll(async () => (await image.boundingBox())?.width).toBeCloseTo(box.width - 200, 0)
  await writer.send()

  const card = writer.card('Before')
  await expect(card.getByRole('button', { name: 'Beans in May' })).toBeVisible()
  await expect(card).toContainText('!After')
  await expect(card.locator('.attachment-container'), 'it is no attachment too').toBeHidden()
  await page.reload()
  await writer.choose(card, visitor.text('edit'))
  await expect(writer.text.getByRole('textbox', { name: visitor.text('caption') })).toHaveValue(
    'Beans in May',
  )
})

test('of pictures on their way into the text, one that is taken back stays away, and one whose composer closes waits below it', async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Before', 'After')
  await expect(page.locator('.block-handles')).toBeAttached()
  const [weeds, beans] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  await page.route('**/api/file/upload', async (route) => {
    const isWeeds = String(route.request().postDataBuffer()).includes('weeds.png')
    await (isWeeds ? weeds : beans).promise
    await route.continue()
  })
  for (const name of ['beans.png', 'weeds.png'])
    await dropFiles(writer.text.getByText('Before'), [picture(name)])
  await expect(writer.text.getByRole('img')).toHaveCount(2)
  await writer.text.focus()
  await page.keyboard.press('ControlOrMeta+z')
  await expect(writer.text.getByRole('img')).toHaveCount(1)
  const uploaded = page.waitForResponse(/file\/upload/)
  weeds.resolve()
  await uploaded
  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(writer.text).toBeHidden()
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  const tiles = page.locator('.composer').getByRole('button', { name: /· \w+\.png/ })
  await expect(tiles).toHaveAccessibleName(/beans/)
  beans.resolve()
  await writer.text.click()
  await writer.send()
  const card = writer.card('Before')
  await expect(card.getByText(visitor.text('on-its-way'))).toBeHidden()
  await expect(card.getByRole('button', { name: /· \w+\.png/ })).toHaveAccessibleName(/beans/)
})

test('more pictures than a text can have are attached to the note', async ({ page, visitor }) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Before', 'After')
  await expect(page.locator('.block-handles')).toBeAttached()
  const pictures = [1, 2, 3, 4].map((number) => picture(`${number}.png`))
  await dropFiles(writer.text.getByText('Before'), pictures)
  await expect(visitor.message('files-attached-instead')).toBeVisible()
  await expect(writer.text).toHaveText('BeforeAfter')
  await writer.send()
  const card = writer.card('Before')
  await expect(card.getByRole('button', { name: visitor.text('preview') })).toHaveCount(4)
})

for (const moment of ['before', 'during']) {
  test(`a picture whose upload fails ${moment} a send keeps the note from leaving without it`, async ({
    page,
    visitor,
  }) => {
    await page.goto('/')
    const writer = new Writer(visitor)
    await writer.write('Look at this')
    const { promise: isAsked, resolve: ask } = Promise.withResolvers<void>()
    await page.route(
      '**/api/file/upload',
      async (route) => {
        await isAsked
        await route.fulfill({ status: 413, json: { error: 'Too large today' } })
      },
      { times: 1 },
    )
    await expect(page.locator('.block-handles')).toBeAttached()
    await dropFiles(writer.text.getByText('Look at this'), [picture('beans.png')])
    await expect(writer.text.getByRole('img', { name: 'beans.png' })).toBeVisible()
    if (moment === 'during') {
      await writer.send()
      await expect(visitor.button('send').last()).toBeDisabled()
    }
    ask()
    await expect(page.getByText('Too large today')).toBeVisible()
    if (moment === 'before') {
      await writer.send()
      await expect(visitor.message('remove-failed-files')).toBeVisible()
    } else {
      await expect(visitor.button('send').last(), 'one send is stopped, and no second one').toBeEnabled()
      await writer.text.getByText('Look at this').click()
      await writer.send()
      await expect(writer.card('Look at this')).toBeVisible()
      return
    }
    const choosing = page.waitForEvent('filechooser')
    await writer.text.getByRole('button', { name: visitor.text('add-image') }).click()
    await (await choosing).setFiles(picture('beans.png'))
    await expect(writer.text.getByRole('button', { name: visitor.text('preview') })).toBeVisible()
    await writer.text.getByText('Look at this').click()
    await writer.send()
    const card = writer.card('Look at this')
    await expect(card.getByRole('button', { name: visitor.text('preview') })).toHaveCount(1)
  })
}
