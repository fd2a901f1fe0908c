// Opens a note of 100 KB, types in it and compares the editor with its budgets.
import { chromium } from '@playwright/test'
import { chromiumLaunch } from '../../chromium.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'
import { keyWork } from './keyWork.ts'
import { longNote } from './longNote.ts'
import { servePage } from './servePage.ts'

const server = await servePage(import.meta.dirname, `${process.cwd()}/.cache/bench`)
const browser = await chromium.launch(chromiumLaunch())
try {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } })
  await page.goto(server.address)
  await page.waitForFunction(() => window.bench)
  const note = longNote(100 * 1024)
  const open = () => page.evaluate((markdown) => window.bench?.open(markdown) ?? 0, note)

  report('Opening, first note of a page', await open(), 300)
  report('Opening, next note', await open(), 300)
  await page.evaluate(() => window.bench?.whole())

  for (const [name, share] of Object.entries({ start: 0, middle: 0.5, end: 1 })) {
    await page.evaluate((share) => window.bench?.placeCaret(share), share)
    await page.waitForTimeout(400)
    await page.evaluate(() => window.bench?.takeLongTasks())
    const times = await keyWork(page)
    const longTasks = await page.evaluate(() => window.bench?.takeLongTasks() ?? [])
    report(`Typing at its ${name}, half of the keys`, percentile(times, 50))
    report('  95 % of the keys', percentile(times, 95), 16)
    for (const longTask of longTasks) report('  a single task', longTask, 50)
  }
} finally {
  await browser.close()
  await server.close()
}
