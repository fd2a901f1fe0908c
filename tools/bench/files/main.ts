// Uses the page of files with 10,000 files, of which 2,000 have loaded, and compares it with its budget.
import { linkSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import sharp from 'sharp'
import type { Database } from '../../../service/database/openDatabase.ts'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { openPage } from '../feed/openPage.ts'
import { seededService } from '../feed/seededService.ts'
import { taskLengths } from '../feed/taskLengths.ts'
import { report } from '../report.ts'

const fileCount = 10_000
const loadedCount = 2000
const pageSize = 30
const largePage = 100
const runs = 3

/** Photos, and among them other files. All share the same bytes on the disk. */
async function addFiles(database: Database, ownerId: string, dataFolder: string) {
  const pathOf = (storedAs: string) => join(dataFolder, 'files', storedAs)
  const photo = sharp({ create: { width: 400, height: 300, channels: 3, background: '#7a9e5f' } }).jpeg()
  writeFileSync(pathOf('photo.jpg'), await photo.toBuffer())
  const files = Array.from({ length: fileCount }, (_, index) => {
    const storedAs = `${index}.${index % 5 === 0 ? 'pdf' : 'jpg'}`
    linkSync(pathOf('photo.jpg'), pathOf(storedAs))
    return {
      id: `file-${index}`,
      ownerId,
      name: `Holiday ${storedAs}`,
      storedAs,
      mime: index % 5 === 0 ? 'application/pdf' : 'image/jpeg',
      size: 1_500_000 + index,
      position: 0,
      metadataJson: '{}',
      createdAt: Date.now() - (fileCount - index) * 60_000,
    }
  })
  for (let index = 0; index < fileCount; index += 500) {
    await database
      .insertInto('file')
      .values(files.slice(index, index + 500))
      .execute()
  }
}

const scrollArea = (page: Page) =>
  page
    .locator('.scroll-area')
    .filter({ has: page.getByRole('listbox') })
    .last()

async function loadFiles(page: Page) {
  let asked = 0
  // Thirty files at a time would take a minute.
  await page.route(/attachment\.list/, (route) => {
    const url = route.request().url()
    asked += largePage
    return route.continue({
      url: asked > loadedCount ? url : url.replace(`limit%22%3A${pageSize}`, `limit%22%3A${largePage}`),
    })
  })
  await page.goto('/resources')
  while (asked < loadedCount) {
    await scrollArea(page).evaluate((area) => area.scrollTo({ top: area.scrollHeight, behavior: 'instant' }))
    await page.waitForTimeout(50)
  }
  await page.waitForTimeout(1000)
}

async function scroll(page: Page) {
  await page.mouse.move(640, 400)
  for (let turn = 0; turn < 200; turn++) {
    await page.mouse.wheel(0, turn % 50 >= 40 ? 400 : -240)
    await page.waitForTimeout(30)
  }
}

/** Draws a rectangle over most files in sight, from the margin beside them. Below, the mascot is in the way. */
async function drawRectangle(page: Page) {
  const { right } = await page.getByRole('listbox').evaluate((list) => list.getBoundingClientRect().toJSON())
  await page.mouse.move(right + 8, 700)
  await page.mouse.down()
  await page.mouse.move(230, 180, { steps: 60 })
  if ((await page.getByRole('option', { selected: true }).count()) < 20)
    throw new Error('Nothing was selected')
  await page.mouse.up()
}

let renamed = 0

async function rename(page: Page) {
  renamed += 1
  await page.getByRole('option').nth(20).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Rename' }).click()
  await page.keyboard.type(`Sunset ${renamed}`)
  await page.keyboard.press('Enter')
  await page.getByText(`Sunset ${renamed}`).waitFor()
  await page.waitForTimeout(500)
}

await buildClient()
const service = await seededService([], addFiles)
const browser = await chromium.launch(chromiumLaunch())
try {
  const { page } = await openPage(browser, service)
  await loadFiles(page)
  await page.waitForTimeout(8000)
  console.log(`${loadedCount.toLocaleString('en')} of ${fileCount.toLocaleString('en')} files`)
  const steps = {
    'while scrolling': scroll,
    'while drawing a rectangle': drawRectangle,
    'while renaming one': rename,
  }
  for (const [when, act] of Object.entries(steps)) {
    const longest: number[] = []
    for (let run = 0; run < runs; run++) {
      longest.push(Math.max(...(await taskLengths(browser, page, () => act(page)))))
    }
    report(`  longest task ${when}`, Math.max(...longest), 50)
  }
  report('  files on the page', await page.getByRole('option').count(), 150, '')
} finally {
  await browser.close()
  service.close()
}
