import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { FileManager } from '../resources/FileManager.ts'
import { newReader, pathOf, stopSharing } from './reader.ts'

test('a file opens behind a password by its link, until that is withdrawn', async ({
  page,
  visitor,
  account,
  browser,
  baseURL,
}) => {
  test.slow()
  await visitor.register(account)
  await page.goto('/resources')
  const files = new FileManager(visitor)
  await files.upload(picture('dune.png'))
  await files.choose('dune', 'share')
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('dune.png')).toBeVisible()
  await dialog.getByRole('switch', { name: visitor.text('access-password') }).click()
  const password = await dialog
    .getByRole('textbox', { name: visitor.text('set-access-password') })
    .inputValue()
  await visitor.button('create-share').click()
  const link = await dialog.getByRole('textbox', { name: visitor.text('share-link') }).inputValue()
  expect(link).toContain(`${baseURL}/share/file/`)

  const reader = await newReader(browser, page, baseURL)
  await reader.goto(pathOf(link))
  const code = reader.getByRole('textbox')
  await code.fill(password === '111111' ? '222222' : '111111')
  await expect(reader.getByRole('alert')).toHaveText(visitor.text('password-error'))
  await code.fill(password)
  await expect(reader).toHaveTitle('dune.png · Quenzo Cloud')
  const image = reader.getByRole('img', { name: 'dune.png' })
  const address = await image.evaluate((image: HTMLImageElement) => image.decode().then(() => image.src))
  const download = reader.waitForEvent('download')
  await reader.getByRole('link', { name: visitor.text('download') }).click()
  expect((await download).suggestedFilename()).toBe('dune.png')

  // The dialog knows the link, and its settings apply when they are saved.
  await dialog.getByRole('button', { name: visitor.text('close') }).click()
  await expect(dialog).toBeHidden()
  await files.choose('dune', 'share')
  await expect(dialog.getByRole('textbox', { name: visitor.text('share-link') })).toHaveValue(link)
  const lock = dialog.getByRole('switch', { name: visitor.text('access-password') })
  await expect(lock).toBeChecked()
  await lock.click()
  await dialog.getByRole('button', { name: visitor.text('close') }).click()
  await reader.reload()
  await expect(code).toBeVisible()
  await visitor.button('save-changes').click()
  await expect(dialog).toBeHidden()
  await reader.reload()
  await expect(image).toBeVisible()

  await files.choose('dune', 'share')
  await stopSharing(visitor)
  await expect(dialog).toBeHidden()
  const opened = reader.waitForEvent('popup')
  await reader.getByRole('link', { name: visitor.text('download') }).click()
  await expect((await opened).getByText(visitor.text('share-link-invalid-or-disabled'))).toBeVisible()
  expect((await reader.request.get(address)).ok()).toBe(false)
  await reader.close()
})
