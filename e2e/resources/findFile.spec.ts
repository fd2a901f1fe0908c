import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { textFile, uploadElsewhere } from './uploading.ts'

test('a file is found by a part of its name, and opens marked in its folder', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const { id: folderId } = await callElsewhere(page, 'resourceFolder.create', {
    name: '100% "<b>',
    parentPath: '',
  })
  const photo = await uploadElsewhere(page, picture('Äpfel & Birnen.png'))
  await callElsewhere(page, 'attachment.move', { ids: [photo], folderId })
  await uploadElsewhere(page, textFile('other.txt'))
  await writeElsewhere(page, 'Three äpfel')
  await page.goto('/', { waitUntil: 'networkidle' })
  await expect(page.getByRole('article')).toHaveCount(1)

  await page.keyboard.press('Control+k')
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('äpfel')
  const results = page.getByRole('option')
  await expect(results).toHaveText([/Three äpfel/, /Äpfel & Birnen/])
  await page.getByRole('tab', { name: visitor.text('resources') }).click()
  await expect(results).toHaveText([/Äpfel & Birnen/])
  await page.getByRole('combobox', { name: visitor.text('global-search') }).press('Enter')

  await expect(page).toHaveURL(/\/resources\?/)
  const files = page.getByRole('listbox', { name: visitor.text('file-list') }).getByRole('option')
  await expect(files).toHaveText([/Äpfel & Birnen/])
  await expect(files).toHaveAttribute('data-highlighted')
  await expect(page.getByRole('button', { name: '100% "<b>' })).toBeVisible()
})

test('a file found while another search hides it shows all the same', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await uploadElsewhere(page, textFile('beach.txt'))
  await page.goto('/resources', { waitUntil: 'networkidle' })
  await visitor.field('search-files').fill('mountain')
  await expect(page.getByText(visitor.text('no-files-match'))).toBeVisible()

  await page.keyboard.press('Control+k')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await search.fill('beach')
  await expect(page.getByRole('option')).toHaveText([/beach/])
  await search.press('Enter')
  await expect(page.locator('[data-highlighted]')).toHaveText(/beach/)
  await expect(visitor.field('search-files')).toHaveValue('beach.txt')
})

test('Enter right after the last letter opens the first result, but never what another tab finds later', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await uploadElsewhere(page, textFile('beach.txt'))
  await writeElsewhere(page, 'Sow the beans')
  await page.goto('/', { waitUntil: 'networkidle' })
  await page.keyboard.press('Control+k')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  const tab = (name: string) => page.getByRole('tab', { name: visitor.text(name), exact: true })
  await tab('quenzo').click()
  await search.fill('beach')
  await search.press('Enter')
  await expect(page.getByText(visitor.text('no-results'))).toBeVisible()
  await tab('resources').click()
  await expect(page.getByRole('option')).toHaveText([/beach/])
  await page.waitForTimeout(300)
  await expect(search).toBeVisible()

  await tab('all').click()
  await search.fill('beans')
  await search.press('Enter')
  await expect(page).toHaveURL(/\/detail\?id=/)
})
