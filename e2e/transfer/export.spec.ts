import { strFromU8 } from 'fflate'
import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { holdBack } from '../feed/reading.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { exportNotes, filesIn } from './moving.ts'

test('all notes leave in one archive, with their pictures', async ({ page, visitor, account }) => {
  await visitor.register(account)
  const upload = await page.request.post('/api/file/upload', { multipart: { file: picture('beans.png') } })
  const { id, filePath } = await upload.json()
  const content = `The beans\n\n![beans](${filePath})`
  await callElsewhere(page, 'note.create', { content, attachmentIds: [id] })
  const archived = await writeElsewhere(page, 'Old plans #garden')
  await callElsewhere(page, 'note.archive', { id: archived })
  await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Thrown away') })

  await page.goto('/settings?tab=export')
  const archive = await exportNotes(visitor)
  expect(archive.suggestedFilename()).toMatch(/^quenzo-export-\d{4}-\d\d-\d\d\.zip$/)
  const files = await filesIn(archive)
  expect(Object.keys(files).sort()).toEqual([
    'Old plans #garden.md',
    'The beans.md',
    'details/all/1.json',
    'files/beans.png',
  ])
  expect(strFromU8(files['The beans.md'] ?? new Uint8Array())).toBe('The beans\n\n![beans](files/beans.png)')

  const choose = async (field: string, option: string) => {
    await page.getByRole('combobox', { name: visitor.text(field), exact: true }).click()
    await page.getByRole('option', { name: option }).click()
  }
  await choose('scope', visitor.text('export-scope-tag'))
  await choose('tag', 'garden')
  expect(Object.keys(await filesIn(await exportNotes(visitor)))).toEqual([
    'Old plans #garden.md',
    'details/all/1.json',
  ])
})

test('an export that is left says that it has stopped', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await writeElsewhere(page, 'The beans')
  await page.goto('/settings?tab=export')
  const notes = await holdBack(page, /note\.exportPage/)
  await page
    .locator('[data-settings-card]')
    .getByRole('button', { name: visitor.text('export') })
    .click()
  await notes.asked
  await page.keyboard.press('Escape')
  await expect(visitor.message('export-left')).toBeVisible()
  notes.release()
})

test('the archive of a window that was closed does not stay on the device', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  const stored = await page.evaluateHandle(async () => {
    const folder = await navigator.storage.getDirectory()
    return folder.getDirectoryHandle('exports', { create: true })
  })
  await stored.evaluate((folder) => folder.getFileHandle('notes.zip', { create: true }))
  await page.clock.setSystemTime(Date.now() + 7_200_000)
  await page.reload()
  const isEmpty = () =>
    page.evaluate(async () => {
      const folder = await navigator.storage.getDirectory()
      const { done } = await (await folder.getDirectoryHandle('exports')).keys().next()
      return done
    })
  await expect.poll(isEmpty).toBe(true)
})
