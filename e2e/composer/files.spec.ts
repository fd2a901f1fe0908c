import { readFileSync } from 'node:fs'
import { expect, newAccount, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { callElsewhere } from '../notes/writing.ts'
import { picture } from './picture.ts'
import { Writer } from './Writer.ts'

async function chooseInMenu(visitor: Visitor, ...entries: string[]) {
  const { page } = visitor
  await page
    .getByRole('button', { name: visitor.text('more'), exact: true })
    .first()
    .click()
  for (const name of entries) await page.getByRole('menuitem', { name, exact: true }).click()
}

test.use({
  serviceSettings: { hasDemoModel: true },
  // A failed import is logged too.
  expectedErrors: [/The file has no text/],
})

test('a note leaves in every format, and comes back into another account with its picture', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const upload = await page.request.post('/api/file/upload', { multipart: { file: picture('beans.png') } })
  const { id, filePath } = await upload.json()
  const content = `# Beans\n\n![The beans](${filePath})\n\n- [x] sown #garden`
  await callElsewhere(page, 'note.create', { content, attachmentIds: [id] })
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.choose(writer.card('Beans'), visitor.text('edit'))
  await expect(writer.text).toContainText('sown')

  const files = new Map<string, string>()
  for (const format of ['HTML', 'PDF', visitor.text('picture-file'), 'Markdown', 'Word']) {
    const download = page.waitForEvent('download')
    const dialog = page.getByRole('dialog').first()
    await dialog.getByRole('button', { name: visitor.text('more'), exact: true }).click()
    await page.getByRole('menuitem', { name: visitor.text('export'), exact: true }).click()
    await page.getByRole('menuitem', { name: format, exact: true }).click()
    const file = await download
    files.set(file.suggestedFilename(), await file.path())
  }
  const names = ['html', 'pdf', 'png', 'md', 'docx'].map((extension) => `quenzo-note.${extension}`)
  expect([...files.keys()]).toEqual(names)
  const exported = readFileSync(files.get('quenzo-note.html') ?? '')
  expect(exported.toString()).toContain('src="data:image/png;base64,')
  expect(readFileSync(files.get('quenzo-note.md') ?? '', 'utf8')).toContain(filePath)

  await page.context().clearCookies()
  await visitor.register(newAccount())
  await page.goto('/')
  await writer.begin()
  const choosing = page.waitForEvent('filechooser')
  await chooseInMenu(visitor, visitor.text('import'), 'HTML')
  await (await choosing).setFiles({ name: 'note.html', mimeType: 'text/html', buffer: exported })
  await expect(writer.text).toContainText('sown')
  await expect(writer.text.getByRole('img', { name: 'The beans' })).toHaveAttribute('src', /\/api\/file\//)
  await writer.send()
  const card = writer.card('Beans')
  await expect(card.getByRole('checkbox')).toBeChecked()
  await expect(card.getByRole('img').first()).toBeVisible()
})

test('no export and no paper has an answer of the AI that nobody has accepted, and no strange page is imported in silence', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('Sow the beans.', '')
  await page.keyboard.type(' /long 1')
  await page.keyboard.press('Enter')
  await expect(visitor.button('accept')).toBeFocused()
  const answer = writer.text.getByText('Section 1')
  await expect(answer).toBeVisible()
  await page.emulateMedia({ media: 'print' })
  await expect(writer.text.locator('[data-ai-leaf]').filter({ visible: true })).toHaveCount(0)
  await expect(writer.text.getByText('Sow the beans.')).toBeVisible()
  await page.emulateMedia({ media: 'screen' })

  const download = page.waitForEvent('download')
  await chooseInMenu(visitor, visitor.text('export'), 'HTML')
  const exported = readFileSync(await (await download).path(), 'utf8')
  expect(exported).toContain('Sow the beans.')
  expect(exported).not.toContain('Section 1')

  const choosing = page.waitForEvent('filechooser')
  await chooseInMenu(visitor, visitor.text('import'), 'HTML')
  const strange = { name: 'page.html', mimeType: 'text/html', buffer: Buffer.from('<p>Hello</p>') }
  await (await choosing).setFiles(strange)
  await expect(visitor.message('operation-failed')).toBeVisible()
})
