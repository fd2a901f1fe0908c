import { mkdir, writeFile } from 'node:fs/promises'
import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { callElsewhere } from '../notes/writing.ts'
import { FileManager } from './FileManager.ts'
import { textFile, uploadElsewhere } from './uploading.ts'

const file = (name: string, mimeType: string, text = '') => ({ name, mimeType, buffer: Buffer.from(text) })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('files are uploaded into a folder, named, moved, previewed and deleted', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const files = new FileManager(visitor)
  // Many phones have no viewer for PDF files.
  await page.addInitScript((hasViewer) => {
    Object.defineProperty(Navigator.prototype, 'pdfViewerEnabled', { value: hasViewer })
  }, !visitor.isOnPhone)
  await page.goto('/')
  await visitor.showSidebar()
  await page.getByRole('link', { name: visitor.text('resources'), exact: true }).click()
  await expect(page.getByText(visitor.text('no-files-yet'))).toBeVisible()

  await callElsewhere(page, 'resourceFolder.create', { name: '100% a_b', parentPath: '' })
  await page.reload()
  await files.open('100% a_b')
  await expect(page.getByText(visitor.text('folder-empty'))).toBeVisible()
  await files.upload([
    picture('beach.png'),
    file('paper.pdf', 'application/pdf', '%PDF-1.4'),
    file('ideas.md', 'text/markdown', '# Big ideas'),
  ])
  await expect(files.item('beach')).toBeVisible()

  await files.choose('beach', 'rename')
  await page.keyboard.type('"<b>')
  await page.keyboard.press('Enter')
  await expect(visitor.message('rename')).toBeVisible()
  await page.reload()

  await files.open('"<b>')
  await expect(page.getByRole('dialog').getByRole('img', { name: '"<b>.png' })).toBeVisible()
  await page.keyboard.press('Escape')
  await files.choose('paper', 'preview')
  const frame = page.getByTitle('paper.pdf').and(page.locator('iframe'))
  const download = page.getByRole('dialog').getByRole('link', { name: visitor.text('download') })
  await expect(visitor.isOnPhone ? download : frame).toBeVisible()
  await page.keyboard.press('Escape')
  await files.choose('ideas', 'preview')
  await expect(page.getByRole('heading', { name: 'Big ideas' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()

  const path = page.getByRole('navigation', { name: visitor.text('folders') })
  const root = path.getByRole('button', { name: visitor.text('resources') })
  await files.drag('ideas', root)
  await expect(files.item('ideas')).toBeHidden()
  await root.click()
  await expect(files.item('ideas')).toBeVisible()

  await files.choose('ideas', 'delete')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('delete') })
    .click()
  await expect(files.item('ideas')).toBeHidden()
  await expect(visitor.message('now-in-trash')).toBeVisible()
})

test('scans that are dropped on a folder lie in it, and a second drop brings the others only on demand', async ({
  page,
  visitor,
}, testInfo) => {
  const files = new FileManager(visitor)
  const scans = testInfo.outputPath('scans')
  await mkdir(scans)
  for (const name of ['scan 10.txt', 'scan 2.txt']) await writeFile(`${scans}/${name}`, 'Invoice')
  await callElsewhere(page, 'resourceFolder.create', { name: 'Archive', parentPath: '' })
  await page.goto('/resources')
  await files.dropFromDevice(scans, files.item('Archive'))
  await files.open('Archive')
  await files.open('scans')
  const all = page.getByRole('option')
  await expect(all).toHaveText([/scan 2/, /scan 10/])

  await writeFile(`${scans}/scan 9.txt`, 'Invoice')
  await page.getByRole('button', { name: 'Archive' }).click()
  await files.dropFromDevice(scans, page.locator('.resource-zone'))
  await expect(visitor.message('files-uploaded-before')).toContainText(/scan \d+\.txt, scan \d+\.txt/)
  await files.open('scans')
  await expect(all).toHaveText([/scan 2/, /scan 9/, /scan 10/])
  await visitor.button('upload-too').click()
  await expect(all).toHaveText([/scan 2/, /scan 2/, /scan 9/, /scan 10/, /scan 10/])
  await files.upload(`${scans}/scan 9.txt`)
  await expect(all).toHaveText([/scan 2/, /scan 2/, /scan 9/, /scan 9/, /scan 10/, /scan 10/])
})

test('files are selected with a rectangle, and copied and deleted together', async ({ page, visitor }) => {
  const files = new FileManager(visitor)
  for (const name of ['a.txt', 'b.txt', 'c.txt']) await uploadElsewhere(page, textFile(name))
  await page.goto('/resources')
  const all = page.getByRole('option')
  await expect(all).toHaveCount(3)

  await files.drawRectangle(all.first())
  await expect(files.selected).toHaveCount(3)
  const bar = page.getByRole('toolbar', { name: visitor.text('selection-actions') })
  await bar.getByRole('button', { name: visitor.text('duplicate') }).click()
  await expect(all).toHaveCount(6)
  await expect(page.getByText('a copy', { exact: true })).toBeVisible()

  await bar.getByRole('button', { name: visitor.text('delete'), exact: true }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText(visitor.text('delete-move-to-trash-many', { count: '3' }))
  await dialog.getByRole('button', { name: visitor.text('delete'), exact: true }).click()
  await expect(all).toHaveText([/copy/, /copy/, /copy/])
  await expect(bar).toBeHidden()
})

test('a renamed folder is found by the way back, and a deleted one is not taken for the root', async ({
  page,
  visitor,
}) => {
  const files = new FileManager(visitor)
  await uploadElsewhere(page, textFile('loose.txt'))
  const { id } = await callElsewhere(page, 'resourceFolder.create', { name: 'Plans', parentPath: '' })
  await page.goto('/resources')
  await files.open('Plans')
  await expect(page.getByText(visitor.text('folder-empty'))).toBeVisible()
  await files.upload(file('plan.txt', 'text/plain', 'Sow'))
  await expect(files.item('plan')).toBeVisible()
  const path = page.getByRole('navigation', { name: visitor.text('folders') })
  await path.getByRole('button', { name: visitor.text('resources') }).click()
  await files.choose('Plans', 'rename')
  await page.keyboard.type('Drafts')
  await page.keyboard.press('Enter')
  await expect(visitor.message('rename')).toBeVisible()
  await page.goBack()
  await expect(files.item('plan')).toBeVisible()
  await expect(path.getByRole('button', { name: 'Drafts' })).toBeVisible()

  await callElsewhere(page, 'resourceFolder.delete', { id })
  await page.reload()
  await expect(page.getByText(visitor.text('folder-gone'))).toBeVisible()
  await expect(files.item('loose')).toBeHidden()
})

test('the second half of a double tap does not close the file again', { tag: '@phone-only' }, async ({
  page,
}) => {
  await uploadElsewhere(page, textFile('plan.txt'))
  await uploadElsewhere(page, picture('beach.png'))
  await page.goto('/resources', { waitUntil: 'networkidle' })
  for (const name of ['plan', 'beach']) {
    const { x = 0, y = 0 } = (await page.getByText(name, { exact: true }).boundingBox()) ?? {}
    await page.touchscreen.tap(x + 5, y + 5)
    // A busy machine makes it longer, and later it would be a tap of its own.
    await page.waitForTimeout(30)
    await page.touchscreen.tap(x + 5, y + 5)
    // The tap beside it would close it by now.
    await page.waitForTimeout(500)
    await expect(page.getByRole('dialog').first()).toBeVisible()
    await page.goBack()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
})

test('a finger moves a folder into the one beside it, and not the sidebar', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const files = new FileManager(visitor)
  for (const name of ['Plans', 'Trips'])
    await callElsewhere(page, 'resourceFolder.create', { name, parentPath: '' })
  await page.goto('/resources', { waitUntil: 'networkidle' })
  await files.drag('Plans', files.item('Trips'))
  await expect(files.item('Plans')).toBeHidden()
  await files.open('Trips')
  await expect(files.item('Plans')).toBeVisible()
})

test.describe(() => {
  // The browser logs each refusal.
  test.use({ expectedErrors: [/401|Unauthorized|ERR_FAILED/] })

  test('files that come after the end of the session are in their folder after the next sign-in, also if the connection breaks', async ({
    page,
    context,
    visitor,
    account,
  }) => {
    const files = new FileManager(visitor)
    await callElsewhere(page, 'resourceFolder.create', { name: 'Garden', parentPath: '' })
    await page.goto('/resources?folder=Garden')
    await expect(page.getByText(visitor.text('folder-empty'))).toBeVisible()
    await page.waitForLoadState('networkidle')
    await context.clearCookies()
    await files.upload([textFile('beans.txt'), textFile('peas.txt')])
    await expect(visitor.button('sign-in')).toBeVisible()
    await page.route('**/api/file/upload', (route) => route.abort())
    await visitor.signIn(account.email, account.password)
    await expect(page.getByText(visitor.text('something-went-wrong-try-later'))).toBeVisible()
    await page.unroute('**/api/file/upload')
    await page.reload()
    await expect(files.item('beans')).toBeVisible()
    await expect(files.item('peas')).toBeVisible()
    await page.reload()
    await expect(files.item('beans')).toHaveCount(1)
  })

  test('a folder that is dropped after the end of the session is there with all in it after the next sign-in', async ({
    page,
    context,
    visitor,
    account,
  }, testInfo) => {
    const files = new FileManager(visitor)
    const trip = testInfo.outputPath('trip')
    for (const day of ['Monday', 'Tuesday']) {
      await mkdir(`${trip}/${day}`, { recursive: true })
      await writeFile(`${trip}/${day}/${day} notes.txt`, 'Rain')
    }
    await callElsewhere(page, 'resourceFolder.create', { name: 'Garden', parentPath: '' })
    await page.goto('/resources')
    await expect(files.item('Garden')).toBeVisible()
    await page.waitForLoadState('networkidle')
    await context.clearCookies()
    await files.dropFromDevice(trip, files.item('Garden'))
    await expect(visitor.button('sign-in')).toBeVisible()
    await visitor.signIn(account.email, account.password)
    await files.open('Garden')
    await files.open('trip')
    await files.open('Tuesday')
    await expect(files.item('Tuesday notes')).toBeVisible()
  })
})
