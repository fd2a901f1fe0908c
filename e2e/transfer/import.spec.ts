import { strToU8, type Zippable, zipSync } from 'fflate'
import { expect, test } from '../accounts/journey.ts'

const archive = (files: Zippable) => ({
  name: 'notes.zip',
  mimeType: 'application/zip',
  buffer: Buffer.from(zipSync(files)),
})

test('a newcomer brings a vault along', async ({ page, visitor, account }) => {
  await visitor.ask('sign-up/email', { ...account, name: 'Ann' })
  await page.goto('/')
  const notice = page.locator('[data-floating-notice="import-onboarding"]')
  await expect(notice).toBeVisible()
  if (process.env.SHOTS)
    await page.screenshot({ path: `${process.env.SHOTS}/prompt-${visitor.isOnPhone}.png` })
  await notice.getByRole('button', { name: visitor.text('import') }).click()
  if (process.env.SHOTS) await page.waitForTimeout(600)
  if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/page-${visitor.isOnPhone}.png` })
  await visitor.button('start-import').click()
  await page.getByRole('button', { name: /^Obsidian/ }).click()
  if (process.env.SHOTS) await page.waitForTimeout(600)
  if (process.env.SHOTS)
    await page.screenshot({ path: `${process.env.SHOTS}/source-${visitor.isOnPhone}.png` })
  const chooser = page.waitForEvent('filechooser')
  await visitor.button('select-export-package').click()
  await (await chooser).setFiles(
    archive({ 'Vault/Garden/Beans.md': strToU8('Plant [[Peas]] too'), 'Vault/Peas.md': strToU8('Green') }),
  )

  await expect(page.getByText(visitor.text('import-scan-done'))).toBeVisible()
  if (process.env.SHOTS)
    await page.screenshot({ path: `${process.env.SHOTS}/confirm-${visitor.isOnPhone}.png` })
  await visitor.button('start-background-import').click()
  await expect(page.getByText(visitor.text('import-completed'))).toBeVisible()
  if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/done-${visitor.isOnPhone}.png` })
  await page
    .locator('.import-wizard')
    .getByRole('button', { name: visitor.text('close') })
    .click()
  await expect(page.getByText(visitor.text('import-status-COMPLETED'))).toBeVisible()
  if (process.env.SHOTS)
    await page.screenshot({ path: `${process.env.SHOTS}/recent-${visitor.isOnPhone}.png` })
  await page.goto('/')
  await notice.getByRole('button', { name: visitor.text('dismiss-notification') }).click()
  await expect(notice).toBeHidden()

  await visitor.showSidebar()
  await expect(page.getByText('Garden', { exact: true })).toBeVisible()
})
