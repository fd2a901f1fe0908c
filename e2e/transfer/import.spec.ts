import { writeFileSync } from 'node:fs'
import type { APIResponse, Route } from '@playwright/test'
import { strToU8, zipSync } from 'fflate'
import { expect, test } from '../accounts/journey.ts'
import { picture } from '../composer/picture.ts'
import { type Archive, archive, chooseArchive, pickArchive } from './moving.ts'

test('a sign-in on the way to the import ends there', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.context().clearCookies()
  await page.goto('/settings?tab=import&quenzoMigration=1')
  await visitor.signIn(account.email, account.password)
  await expect(visitor.button('start-import')).toBeVisible()
  expect(page.url()).toContain('quenzoMigration=1')
})

test('a refused archive says why, and another program and archive can be chosen', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/settings?tab=import')
  await chooseArchive(page, visitor, 'Notion', archive({ 'a.html': strToU8('<p>Peas</p>') }))
  await expect(page.getByText(visitor.text('import-reason-no-notes'))).toBeVisible()
  const format = visitor.text('import-source-NOTION-format')
  await expect(page.getByText(visitor.text('import-format-required', { format }))).toBeVisible()
  await expect(visitor.button('retry-scan')).toBeVisible()
  await visitor.button('select-export-package').click()
  await pickArchive(page, visitor, 'Obsidian', archive({ 'Peas.md': strToU8('Green') }))
  await expect(page.getByText(visitor.text('import-scan-done'))).toBeVisible()
})

test('an archive that has arrived is not asked for again', async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/settings?tab=import')
  // The page hears of the job while it is uploaded, once more too late, and then no more.
  const polls: Route[] = []
  let late: APIResponse | undefined
  await page.route(/import\.detail/, async (route) => {
    polls.push(route)
    if (polls.length === 1) await route.continue()
    if (polls.length === 2) late = await route.fetch()
  })
  await page.route(/import\.completeUpload/, async (route) => {
    await expect(page.getByText(visitor.text('import-uploading'))).toBeVisible()
    await expect.poll(() => late).toBeDefined()
    await route.continue()
  })
  await chooseArchive(page, visitor, 'Obsidian', archive({ 'Peas.md': strToU8('Green') }))
  await expect(page.getByText(visitor.text('scanning-import'))).toBeVisible()
  await polls[1]?.fulfill({ response: late })
  await page.waitForTimeout(1000)
  await expect(visitor.button('resume-upload')).toBeHidden()
})

test('a newcomer brings a vault along', async ({ page, visitor, account }) => {
  await visitor.ask('sign-up/email', { ...account, name: 'Ann' })
  await visitor.endTour()
  await page.goto('/')
  const notice = page.locator('[data-floating-notice="import-onboarding"]')
  await expect(notice).toBeVisible()
  await notice.getByRole('button', { name: visitor.text('import') }).click()
  const vault = { 'Vault/Garden/Beans.md': strToU8('Plant [[Peas]] too'), 'Vault/Peas.md': strToU8('Green') }
  await chooseArchive(page, visitor, 'Obsidian', archive(vault))

  await expect(page.getByText(visitor.text('import-scan-done'))).toBeVisible()
  await visitor.button('start-background-import').click()
  await expect(page.getByText(visitor.text('import-completed'))).toBeVisible()
  await page
    .getByRole('link', { name: visitor.text('total'), exact: true })
    .last()
    .click()
  await expect(page.getByRole('article')).toHaveCount(Object.keys(vault).length)
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  await expect(page).toHaveURL('/')
  await expect(notice).toBeHidden()

  await visitor.showSidebar()
  await expect(page.getByText('Garden', { exact: true })).toBeVisible()
})

test('only an import that has brought something can be taken back', async ({ page, visitor, account }) => {
  await visitor.register(account)
  for (const isNew of [true, false]) {
    await page.goto('/settings?tab=import')
    await chooseArchive(page, visitor, 'Obsidian', archive({ 'Peas.md': strToU8('Green') }))
    await visitor.button('start-background-import').click()
    await expect(page.getByText(visitor.text('import-completed'))).toBeVisible()
    await expect(visitor.button('delete-this-import')).toBeVisible({ visible: isNew })
  }
})

const pageId = 'd'.repeat(32)
const image = picture('beans.png').buffer

for (const { source, files } of [
  {
    source: 'Notion',
    // Large exports are archives inside one.
    files: {
      'Export-Part-1.zip': zipSync({
        [`Garden ${pageId}.md`]: strToU8(`# Garden\n\n[Beans](Garden%20${pageId}/Beans%20${pageId}.md)`),
        [`Garden ${pageId}/Beans ${pageId}.md`]: strToU8('# Beans\n\n![beans](beans.png)'),
        [`Garden ${pageId}/beans.png`]: image,
      }),
    },
  },
  {
    source: 'Joplin',
    files: {
      'Garden/Beans.md': strToU8('# Beans\n\n![beans](../_resources/beans.png)'),
      'Garden/Garden.md': strToU8('# Garden\n\n[Beans](Beans.md)'),
      '_resources/beans.png': image,
    },
  },
]) {
  test(`notes from ${source} come with their pictures, links and tags`, async ({
    page,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    await page.goto('/settings?tab=import')
    await chooseArchive(page, visitor, source, archive(files))
    await visitor.button('start-background-import').click()
    await expect(page.getByText(visitor.text('import-completed'))).toBeVisible()
    await page.goto('/notes')
    const card = page.getByRole('article').filter({ has: page.getByRole('heading', { name: 'Beans' }) })
    await expect(card.getByRole('img', { name: 'beans' })).toHaveAttribute('src', /\/api\/file\//)
    await expect(card).toContainText('#Garden')
    const link = page.getByRole('article').getByRole('link', { name: /^Beans/ })
    await page.goto((await link.getAttribute('href')) ?? '')
    await expect(page.getByRole('heading', { name: 'Beans' }).first()).toBeVisible()
  })
}

test.describe('with a service that refuses parts', () => {
  test.use({ expectedErrors: [/import-upload/] })

  test('an upload runs on while nobody looks, and goes on after a break', async ({
    page,
    visitor,
    account,
  }, testInfo) => {
    await visitor.register(account)
    await page.goto('/settings?tab=import')
    const { promise, resolve: breakOff } = Promise.withResolvers<void>()
    await page.route(/import-upload/, async (route) => {
      await promise
      await route.fulfill({ status: 500 })
    })
    const changed = archive({ 'a.md': strToU8('b') })
    const file = testInfo.outputPath(changed.name)
    writeFileSync(file, archive({ 'a.md': strToU8('a') }).buffer)
    await chooseArchive(page, visitor, 'Markdown', file)
    await expect(page.getByText(visitor.text('import-uploading'))).toBeVisible()
    await page
      .locator('.import-wizard')
      .getByRole('button', { name: visitor.text('close') })
      .click()
    await page.getByRole('button', { name: visitor.text('import-status-UPLOADING') }).click()
    await expect(page.getByText(visitor.text('import-uploading'))).toBeVisible()
    await expect(visitor.button('resume-upload')).toBeHidden()

    breakOff()
    await expect(visitor.button('resume-upload')).toBeVisible()
    await page.unroute(/import-upload/)
    const resumeWith = async (archive: Archive) => {
      const chooser = page.waitForEvent('filechooser')
      await visitor.button('resume-upload').click()
      await (await chooser).setFiles(archive)
    }
    await resumeWith(changed)
    await expect(page.getByText(visitor.text('import-resume-file-mismatch'))).toBeVisible()
    await resumeWith(file)
    await expect(page.getByText(visitor.text('import-scan-done'))).toBeVisible()
  })
})
