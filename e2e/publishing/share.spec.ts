import type { Locator } from '@playwright/test'
import sharp from 'sharp'
import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { choose } from '../feed/reading.ts'
import { askElsewhere, callElsewhere } from '../notes/writing.ts'
import { textFile, uploadElsewhere } from '../resources/uploading.ts'
import { openBlog, publish } from './blogging.ts'
import { newReader, pathOf, stopSharing } from './reader.ts'

test('a note is read behind a password by its link, until that is withdrawn', async ({
  page,
  visitor,
  account,
  browser,
  baseURL,
}) => {
  await visitor.register(account)
  const upload = await page.request.post('/api/file/upload', { multipart: { file: picture('dune.png') } })
  const { id: file, filePath: path } = await upload.json()
  const film = await uploadElsewhere(page, { ...textFile('waves.mp4'), mimeType: 'video/mp4' })
  await callElsewhere(page, 'note.create', {
    content: `# By the sea\n\nWe walked.\n\n![dune](${path})`,
    attachmentIds: [file, film, await uploadElsewhere(page, textFile('packing.txt'))],
  })
  await page.goto('/', { waitUntil: 'networkidle' })
  const card = page.getByRole('article')
  await choose(visitor, card, 'share')
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('switch', { name: visitor.text('access-password') }).click()
  const password = await dialog
    .getByRole('textbox', { name: visitor.text('set-access-password') })
    .inputValue()
  await visitor.button('create-share').click()
  const link = await dialog.getByRole('textbox', { name: visitor.text('share-link') }).inputValue()
  expect(link).toContain(`${baseURL}/share/`)

  const reader = await newReader(browser, page, baseURL)
  await reader.goto(pathOf(link))
  const code = reader.getByRole('textbox')
  await code.fill(password === '111111' ? '222222' : '111111')
  await expect(reader.getByRole('alert')).toHaveText(visitor.text('password-error'))
  await code.fill(password)
  await expect(reader.getByRole('heading', { name: 'By the sea' })).toBeVisible()
  await expect(reader).toHaveTitle('By the sea · Quenzo Cloud')
  const image = reader.getByRole('img', { name: 'dune' }).first()
  const address = await image.evaluate((image: HTMLImageElement) => image.decode().then(() => image.src))
  expect(address).toContain(path)
  const shown = await reader.locator('figure video').getAttribute('src')
  const listed = await reader.getByRole('link', { name: 'packing.txt' }).getAttribute('href')
  const files = [address, shown ?? '', listed ?? '']
  for (const file of files) expect((await reader.request.get(file)).ok()).toBe(true)

  const shareEncryptedUrl = link.split('/').at(-1)
  for (let guess = 0; guess < 10; guess++) {
    const wrong = { json: { shareEncryptedUrl, password: `guess ${guess}` } }
    await reader.request.post('/trpc/note.publicDetail', { data: wrong })
  }
  await reader.goto(`${pathOf(link)}?password=${password}`)
  await expect(reader.getByRole('alert')).toHaveText(visitor.text('wait-an-hour-for-password'))

  await stopSharing(visitor)
  await expect(dialog).toBeHidden()
  await reader.reload()
  await expect(reader.getByText(visitor.text('share-link-invalid-or-disabled'))).toBeVisible()
  for (const file of files) expect((await reader.request.get(file)).ok()).toBe(false)
  await reader.close()
})

test('a photo on a shared page loads quickly, and is enlarged from its file', async ({
  page,
  visitor,
  account,
  browser,
  baseURL,
}) => {
  await visitor.register(account)
  const pixels = { create: { width: 3000, height: 4000, channels: 3, background: 'tomato' } } as const
  const photo = { name: 'dune.jpg', mimeType: 'image/jpeg', buffer: await sharp(pixels).jpeg().toBuffer() }
  const upload = await page.request.post('/api/file/upload', { multipart: { file: photo } })
  const { filePath: path } = await upload.json()
  await openBlog(page)
  const token = await publish(page, `We walked.\n\n![dune](${path})`)

  const reader = await newReader(browser, page, baseURL)
  await reader.goto(`/share/${token}`)
  const widthOf = (image: Locator) =>
    image.evaluate((image: HTMLImageElement) => image.decode().then(() => image.naturalWidth))
  const image = reader.getByRole('img', { name: 'dune' })
  expect(await widthOf(image)).toBe(1600)
  await image.click()
  expect(await widthOf(reader.getByRole('dialog').getByRole('img', { name: 'dune' }))).toBe(3000)
  await reader.close()
})

test('a post leaves the blog with its link only once its owner has agreed', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const slug = await openBlog(page)
  await publish(page, 'High tide at six')
  const countPosts = async () => (await askElsewhere(page, 'blog.home', { slug })).posts.length
  await page.goto('/', { waitUntil: 'networkidle' })
  await choose(visitor, page.getByRole('article'), 'share')
  await visitor.button('create-share').click()
  const stop = visitor.button('cancel-share')
  await stop.click()
  const question = page.getByRole('dialog', { name: visitor.text('cancel-share') })
  await expect(question).toContainText(visitor.text('stop-sharing-post-question'))
  await question.getByRole('button', { name: visitor.text('cancel') }).click()
  await expect(question).toBeHidden()
  expect(await countPosts()).toBe(1)

  await stop.click()
  await question.getByRole('button', { name: visitor.text('cancel-share') }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await countPosts()).toBe(0)
})
