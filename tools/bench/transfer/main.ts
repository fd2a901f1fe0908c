// Packs 10,000 notes into an archive and imports it into a second account, while the first one goes on writing.
import { readFileSync } from 'node:fs'
import { type APIRequestContext, type Browser, chromium, type Page } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { openPage, type Service } from '../feed/openPage.ts'
import { sampleNotes } from '../feed/sampleNotes.ts'
import { seededService } from '../feed/seededService.ts'
import { taskLengths } from '../feed/taskLengths.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'

const noteCount = 10_000
const patience = 600_000

async function exportNotes(page: Page): Promise<string> {
  const download = page.waitForEvent('download', { timeout: patience })
  await page.locator('[data-settings-card]').getByRole('button', { name: 'Export' }).click()
  return (await download).path()
}

async function openNewcomer(browser: Browser, { address }: Service) {
  const context = await browser.newContext({ baseURL: address })
  const page = await context.newPage()
  const data = { name: 'Ben', email: 'ben@example.com', password: 'correct horse' }
  await page.request.post('/api/auth/sign-up/email', { data, headers: { Origin: address } })
  return page
}

async function importNotes(page: Page, archive: string) {
  await page.goto('/settings?tab=import')
  await page.getByRole('button', { name: 'Start import' }).click()
  await page.getByRole('button', { name: /^Quenzo ·/ }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Choose archive' }).click()
  await (await chooser).setFiles({
    name: 'notes.zip',
    mimeType: 'application/zip',
    buffer: readFileSync(archive),
  })
  const start = page.getByRole('button', { name: 'Start import' })
  await start.waitFor({ timeout: patience })
  const begun = performance.now()
  await start.click()
  await page.getByText('Import completed').waitFor({ timeout: patience })
  return performance.now() - begun
}

/** Milliseconds of lists and saves, until `isOver`. */
async function measureOthers(request: APIRequestContext, isOver: () => boolean) {
  const input = encodeURIComponent(JSON.stringify({ 0: { json: { limit: 20 } } }))
  const times: number[] = []
  while (!isOver()) {
    const start = performance.now()
    await request.get(`/trpc/note.list?batch=1&input=${input}`)
    const listed = performance.now()
    await request.post('/trpc/note.create?batch=1', { data: { 0: { json: { content: 'A thought' } } } })
    times.push(listed - start, performance.now() - listed)
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  return times
}

await buildClient()
const service = await seededService(sampleNotes(noteCount))
const browser = await chromium.launch(chromiumLaunch())
try {
  const { page } = await openPage(browser, service)
  await page.goto('/settings?tab=export')
  await page.waitForTimeout(3000)
  console.log(`An archive of ${noteCount.toLocaleString('en')} notes`)
  let archive = ''
  const tasks = await taskLengths(browser, page, async () => {
    archive = await exportNotes(page)
  })
  report('  longest task while packing', Math.max(...tasks), 50)

  let isOver = false
  const others = measureOthers(page.request, () => isOver)
  const time = await importNotes(await openNewcomer(browser, service), archive)
  isOver = true
  report('  import', time / 1000, 60, 's')
  report('  lists and saves of others meanwhile (95 %)', percentile(await others, 95), 100)
} finally {
  await browser.close()
  service.close()
}
