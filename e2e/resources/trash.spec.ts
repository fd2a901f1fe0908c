import { expect, test } from '../accounts/journey.ts'
import { callElsewhere } from '../notes/writing.ts'
import { textFile, uploadElsewhere } from './uploading.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  const { id: folderId } = await callElsewhere(page, 'resourceFolder.create', {
    name: 'Plans',
    parentPath: '',
  })
  const ids = []
  for (const name of ['kite.txt', 'old.txt', 'older.txt'])
    ids.push(await uploadElsewhere(page, textFile(name)))
  await callElsewhere(page, 'attachment.move', { ids, folderId })
  await callElsewhere(page, 'resourceFolder.delete', { id: folderId })
  await page.goto('/trash', { waitUntil: 'networkidle' })
  await page.getByRole('tab', { name: visitor.text('resources') }).click()
  await expect(page.getByRole('option')).toHaveCount(3)
})

test('a deleted file returns to its folder, and others go for good', async ({ page, visitor }) => {
  const files = page.getByRole('option')
  const selected = page.getByRole('toolbar', { name: visitor.text('selection-actions') })
  const dialog = page.getByRole('dialog')
  await files.filter({ hasText: 'kite' }).click()
  await selected.getByRole('button', { name: visitor.text('restore') }).click()
  await expect(visitor.message('restore')).toBeVisible()
  await expect(files).toHaveCount(2)

  await files.filter({ hasText: 'older' }).click()
  await selected.getByRole('button', { name: visitor.text('delete-permanently') }).click()
  await expect(dialog).toContainText(visitor.text('attachments-count_one', { count: '1' }))
  await dialog.getByRole('button', { name: visitor.text('confrim') }).click()
  await expect(files).toHaveText([/old/])

  await visitor.field('search-files').fill('nothing')
  await expect(visitor.button('empty-trash')).toBeHidden()
  await visitor.field('search-files').fill('')
  await visitor.button('empty-trash').click()
  await expect(dialog).toContainText(visitor.text('empty-files-confirm'))
  await dialog.getByRole('button', { name: visitor.text('confrim') }).click()
  await expect(page.getByText(visitor.text('trash-empty'))).toBeVisible()

  await page.getByRole('tab', { name: visitor.text('notes') }).click()
  await expect(page).toHaveURL(/\/trash$/)
  await page.goto('/resources?folder=Plans')
  await expect(files).toHaveText([/kite/])
})
