import { expect, test } from '../accounts/journey.ts'
import { holdBack } from '../feed/reading.ts'
import { askElsewhere, callElsewhere } from '../notes/writing.ts'
import { beginDrawing } from './beginDrawing.ts'
import { Writer } from './Writer.ts'

// On a busy machine, the drawing tools cut the fonts to size without their worker.
test.use({ expectedErrors: [/Failed to use workers for subsetting/] })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a drawing and a diagram are made by keyboard, shown on the card, and can be changed later', async ({
  page,
  visitor,
}) => {
  const foreign: string[] = []
  page.on('request', (request) => {
    const { protocol, hostname } = new URL(request.url())
    if (/^http/.test(protocol) && hostname !== 'localhost') foreign.push(request.url())
  })
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Plan', '/code-drawing')
  await page.keyboard.press('Enter')
  await page.keyboard.type('graph TD\nA-->Beans')
  await expect(writer.text.getByAltText(/Beans/)).toBeVisible()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.type('/excalidraw')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Enter')

  const dialog = page.getByRole('dialog', { name: visitor.text('drawing') })
  const canvas = dialog.locator('canvas.interactive')
  await expect(canvas).toBeVisible()
  await expect(dialog.getByRole('button', { name: visitor.text('menu') })).toBeVisible()
  const draw = async (key: string, x: number) => {
    await page.keyboard.press(key)
    await page.mouse.move(x, 400)
    await page.mouse.down()
    await page.mouse.move(x + 60, 460, { steps: 4 })
    await page.mouse.up()
  }
  await draw('r', 120)
  await page.keyboard.press('Escape')
  await page.keyboard.press('t')
  await page.mouse.click(130, 520)
  await page.keyboard.type('Beet 豆')
  await page.keyboard.press('Escape')
  await dialog.getByRole('button', { name: visitor.text('done') }).click()
  const picture = writer.text.getByRole('button', { name: visitor.text('edit-drawing') })
  await expect(picture).toBeVisible()
  await expect(dialog).toBeHidden()
  await expect(writer.text).toBeFocused()
  await writer.send()

  const card = writer.card('Plan')
  await expect(card.getByAltText(visitor.text('drawing'))).toBeVisible()
  await expect(card.getByAltText(/Beans/)).toBeVisible()
  await expect(card.locator('.attachment-container')).toBeHidden()
  await page.reload()
  await writer.choose(card, visitor.text('edit'))
  await picture.click()
  await expect(canvas).toBeVisible()
  await draw('o', 220)
  await dialog.getByRole('button', { name: visitor.text('done') }).click()
  await expect(dialog).toBeHidden()
  await expect(writer.text).toBeFocused()
  await writer.send()
  await expect(visitor.message('update-successfully')).toBeVisible()
  await expect(card.locator('.attachment-container'), 'the earlier version is no attachment').toBeHidden()
  expect(foreign).toEqual([])
})

test('a drawing is given up only after a question, and goes on in its place after the tab was closed', async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await beginDrawing(writer)
  await visitor.button('cancel').click()
  const question = page.getByRole('dialog', { name: visitor.text('delete') })
  await expect(question).toContainText(visitor.text('delete-unsaved-drawing'))
  await question.getByRole('button', { name: visitor.text('cancel') }).click()
  // The device stores it when nobody has drawn for a moment.
  await page.waitForTimeout(7000)
  page.once('dialog', (leaving) => leaving.accept())
  await page.reload()
  await visitor.button('edit-drawing').click()
  await expect(page.locator('canvas.interactive')).toBeVisible()
  await visitor.button('cancel').click()

  await visitor.button('edit-drawing').click()
  await page.keyboard.press('o')
  await page.mouse.move(300, 400)
  await page.mouse.down()
  await page.mouse.move(360, 460, { steps: 4 })
  await page.mouse.up()
  await visitor.button('done').click()
  await expect(page.locator('canvas.interactive')).toBeHidden()
  await page.reload()
  await expect(visitor.button('edit-drawing')).toBeVisible()
  await expect(page.locator('.composer .attachment-container'), 'the earlier version is gone').toBeHidden()
})

test('a drawing gets into its text although the note has changed elsewhere while it was open', async ({
  page,
  visitor,
}) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  const canvas = page.locator('canvas.interactive')
  await beginDrawing(writer)
  await visitor.button('done').click()
  await expect(canvas).toBeHidden()
  const created = page.waitForResponse(/note\.create/)
  await writer.send()
  await created
  const { items } = await askElsewhere(page, 'note.list')
  const [{ id, version, content }] = items
  // The editor asks for the latest version, and a notice above it for its readers.
  const loads = [await holdBack(page, /note\.get/), await holdBack(page, /note\.get/)]
  await writer.choose(page.getByRole('article').first(), visitor.text('edit'))
  const drawing = writer.text.locator('img')
  const former = (await drawing.getAttribute('src')) ?? ''
  await writer.text.getByRole('button', { name: visitor.text('edit-drawing') }).click()
  await expect(canvas).toBeVisible()

  await callElsewhere(page, 'note.update', { id, baseVersion: version, content: `Plan\n\n${content}` })
  for (const load of [
    () => Promise.all(loads.map(({ release }) => release())),
    () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))),
  ]) {
    const answer = page.waitForResponse(/note\.get/)
    await load()
    await (await answer).finished()
    await page.waitForTimeout(500)
  }
  await page.keyboard.press('o')
  await page.mouse.move(300, 400)
  await page.mouse.down()
  await page.mouse.move(360, 460, { steps: 4 })
  await page.mouse.up()
  await visitor.button('done').click()
  await expect(canvas).toBeHidden()
  await expect(drawing).not.toHaveAttribute('src', former)
})
