// Opens the feed of somebody who has 10,000 notes and scrolls through it, on a slow computer.
import { type Browser, chromium } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { percentile } from '../editor/percentile.ts'
import { report } from '../report.ts'
import { visitHome, waitsForService } from './firstNote.ts'
import { heapSize, loadNotes, scroll, scrollToEnd } from './longFeed.ts'
import { openPage, type Service } from './openPage.ts'
import { sampleNotes } from './sampleNotes.ts'
import { seededService } from './seededService.ts'
import { taskLengths } from './taskLengths.ts'

const noteCount = 10_000
const visits = 5
/** Those that load while somebody scrolls. */
const lastNotes = 100

async function measureVisits(browser: Browser, service: Service) {
  const first: number[] = []
  const again: number[] = []
  let code = 0
  let waits = 0
  for (let visit = 0; visit < visits; visit++) {
    const { page, devtools, slowDown, close } = await openPage(browser, service)
    await slowDown()
    const firstVisit = await visitHome(page)
    first.push(firstVisit.shownAt)
    code = firstVisit.code
    // The device keeps the notes half a second after they have come.
    await page.waitForTimeout(2000)
    again.push((await visitHome(page)).shownAt)
    if (await waitsForService(page, devtools)) waits += 1
    await close()
  }
  report('Code before the first note', code, 250, 'KB')
  report('First note of a first visit', percentile(first, 50))
  report('First note of a later visit', percentile(again, 50))
  report('  visits that waited for a slow service', waits, 0, '')
}

async function measureScrolling(browser: Browser, service: Service, name: string, settings: object) {
  const { page, devtools, slowDown, close } = await openPage(browser, service)
  for (const [key, value] of Object.entries(settings)) {
    await page.request.post('/trpc/config.set', { data: { json: { key, value } }, failOnStatusCode: true })
  }
  await loadNotes(page, noteCount - lastNotes)
  await slowDown()
  const whileLoading = await taskLengths(browser, page, () => scrollToEnd(page, noteCount))
  await scroll(page, 50)
  const before = await heapSize(devtools)
  let drawn = { cards: 0, empty: 0 }
  const tasks = await taskLengths(browser, page, async () => {
    drawn = await scroll(page, 300)
  })
  console.log(`10,000 notes ${name}`)
  report('  cards on the page', drawn.cards, 80, '')
  report('  places on screen without their card', drawn.empty, 10, '%')
  report('  longest task while scrolling', Math.max(...tasks), 50)
  report('  99 % of the tasks', percentile(tasks, 99), 50)
  report('  longest task while further notes load', Math.max(...whileLoading), 50)
  report('  memory gained by scrolling', (await heapSize(devtools)) - before, 5, 'MB')
  await close()
}

await buildClient()
const service = await seededService(sampleNotes(noteCount))
const browser = await chromium.launch(chromiumLaunch())
try {
  await measureVisits(browser, service)
  await measureScrolling(browser, service, 'in two columns', {})
  const byDay = { largeDeviceCardColumns: 1, singleColumnGrouping: 'day' }
  await measureScrolling(browser, service, 'on a timeline of 2,000 days', byDay)
} finally {
  await browser.close()
  service.close()
}
