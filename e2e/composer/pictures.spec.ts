import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { askElsewhere, callElsewhere } from '../notes/writing.ts'
import { largePicture, picture } from './picture.ts'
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

const pastePicture = (page: Page) =>
  page.evaluate((address) => {
    const clipboardData = new DataTransfer()
    const bytes = Uint8Array.from(atob(address), (byte) => byte.charCodeAt(0))
    clipboardData.items.add(new File([bytes], 'beans.png', { type: 'image/png' }))
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
    document.activeElement?.dispatchEvent(paste)
  }, picture('beans.png').buffer.toString('base64'))

test('who writes on after pasting a picture loses no letter, and has the picture where it was pasted', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Look')
  const question = page.getByText(visitor.text('paste-to-note-or-attachment'))
  await pastePicture(page)
  await expect(question).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(question).toBeHidden()
  await page.keyboard.type(' here')
  await expect(writer.text).toHaveText('Look here')
  await pastePicture(page)
  await expect(question).toBeVisible()
  // As a dead key or an input method does it.
  await page.keyboard.insertText('ê')
  await page.keyboard.type('tre', { delay: 50 })
  await expect(question).toBeHidden()
  await expect(writer.text.locator('img')).toBeVisible()
  await expect(writer.text).toHaveText(/^Look here.*être/s)
})

test('files that are deleted from a saved note leave it, and stay in a note that shows them too', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const upload = async (name: string) => {
    const response = await page.request.post('/api/file/upload', { multipart: { file: picture(name) } })
    const { id, filePath } = await response.json()
    return { id, path: filePath, text: `![](${filePath})` }
  }
  const [shown, attached] = [await upload('shown.png'), await upload('attached.png')]
  const attachmentIds = [shown.id, attached.id]
  await callElsewhere(page, 'note.create', { content: `Beans\n\n${shown.text}`, attachmentIds })
  await callElsewhere(page, 'note.create', { content: `Copied\n\n${shown.text}\n\n${attached.text}` })
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.choose(writer.card('Beans'), visitor.text('edit'))
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('Beans')
  await dialog.getByRole('button', { name: visitor.text('delete'), exact: true }).click()
  await page
    .getByRole('button', { name: visitor.text('delete'), exact: true })
    .last()
    .click()
  await expect(visitor.message('removed-from-note-only')).toBeVisible()
  await writer.text.press('ControlOrMeta+A')
  await page.keyboard.type('Peas')
  await writer.send()
  await expect(dialog).toBeHidden()
  await expect(writer.card('Peas')).toBeVisible()
  await expect(writer.card('Peas').getByRole('button', { name: visitor.text('preview') })).toBeHidden()
  for (const { path } of [shown, attached]) expect((await page.request.get(path)).ok()).toBe(true)
})

test('a deleted file leaves the card, although the edit is given up', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const response = await page.request.post('/api/file/upload', { multipart: { file: picture('beans.png') } })
  const { id } = await response.json()
  await callElsewhere(page, 'note.create', { content: 'Beans', attachmentIds: [id] })
  await page.goto('/')
  const writer = new Writer(visitor)
  const tile = writer.card('Beans').getByRole('button', { name: /beans.png/ })
  await expect(tile).toBeVisible()
  await writer.choose(writer.card('Beans'), visitor.text('edit'))
  const remove = visitor.button('delete')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('delete'), exact: true })
    .click()
  await remove.last().click()
  await expect(visitor.message('delete-success')).toBeVisible()
  await expect(writer.text).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(tile).toBeHidden()
})

test('a picture that was put into the text stays there when its tile is deleted', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Look at this')
  await writer.addFiles('upload-as-attachment', largePicture('beans.png'))
  const tile = page
    .locator('.composer')
    .getByRole('button', { name: `${visitor.text('preview')} · beans.png` })
  await tile.hover()
  await visitor.button('insert-context').click()
  await expect(writer.text.locator('img')).toBeVisible()
  await tile.hover()
  await visitor.button('delete').click()
  await expect(tile).toBeHidden()
  await expect(writer.text).toBeFocused()
  await writer.send()
  await expect(writer.card('Look at this')).toBeVisible()
  const { items } = await askElsewhere(page, 'note.list')
  expect(items).toMatchObject([{ attachments: [{ name: 'beans.png' }] }])
})
