// Scrolls through a feed of 10,000 notes and compares it with its budgets.
import type { Browser } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'
import { visitHome, waitsForService } from './firstNote.ts'
import { reportTasks, runs, scrollFirstPages, withNotes } from './firstPages.ts'
import { heapSize, loadNotes, pageSize, scroll, scrollThroughPages } from './longFeed.ts'
import { openPage, type Service } from './openPage.ts'
import { processorShare } from './processorShare.ts'
import { sampleNotes } from './sampleNotes.ts'
import { taskLengths } from './taskLengths.ts'

const noteCount = 10_000
/** Pages that load while each run scrolls. */
const lastPages = 5

async function measureVisits(browser: Browser, service: Service) {
  const first: number[] = []
  const again: number[] = []
  let code = 0
  let waits = 0
  for (let run = 0; run < runs; run++) {
    const { page, devtools, close } = await openPage(browser, service)
    const firstVisit = await visitHome(page)
    first.push(firstVisit.shownAt)
    code = firstVisit.code
    // The notes are cached on the device half a second after they arrive.
    await page.waitForTimeout(2000)
    again.push((await visitHome(page)).shownAt)
    if (await waitsForService(page, devtools)) waits += 1
    await close()
  }
  report('Code before the first note', code, 270, 'KB')
  report('First note of a first visit', percentile(first, 50))
  report('First note of a later visit', percentile(again, 50))
  report('  visits that waited for a slow service', waits, 0, '')
}

async function measureFirstPages(browser: Browser, service: Service) {
  const tasks: number[][] = []
  for (let run = 0; run < runs; run++) {
    const visit = await scrollFirstPages(browser, service)
    tasks.push(visit.tasks)
    await visit.close()
  }
  reportTasks('through the first pages', tasks)
}

async function measureRest(browser: Browser, service: Service) {
  const { page, close } = await openPage(browser, service)
  await visitHome(page)
  // Until then, the mascot in the corner moves as if somebody looked.
  await page.waitForTimeout(35_000)
  report('Processor for a page that is left alone', await processorShare(browser, 60), 2, '%')
  await close()
}

async function measureScrolling(browser: Browser, service: Service, name: string, settings: object) {
  const { page, devtools, close } = await openPage(browser, service)
  for (const [key, value] of Object.entries(settings)) {
    await page.request.post('/trpc/config.set', { data: { json: { key, value } }, failOnStatusCode: true })
  }
  await loadNotes(page, noteCount - runs * lastPages * pageSize)
  // The bulk load leaves garbage that no user would produce. It is collected in two rounds, which end after 7 and 16 s.
  await page.waitForTimeout(18_000)
  const whileLoading: number[][] = []
  for (let run = 0; run < runs; run++) {
    whileLoading.push(await taskLengths(browser, page, () => scrollThroughPages(page, lastPages)))
  }
  await scroll(page, 50)
  const heapSizes = [await heapSize(devtools)]
  const drawn: Awaited<ReturnType<typeof scroll>>[] = []
  const tasks: number[][] = []
  for (let run = 0; run < runs; run++) {
    tasks.push(await taskLengths(browser, page, async () => void drawn.push(await scroll(page, 300))))
    heapSizes.push(await heapSize(devtools))
  }
  const empty = drawn.map(({ empty }) => empty)
  console.log(`10,000 notes ${name}`)
  report('  cards on the page', Math.max(...drawn.map(({ cards }) => cards)), 80, '')
  report('  blank part of the screen', Math.max(...empty), 10, '%')
  reportTasks('while scrolling', tasks)
  reportTasks('while further notes load', whileLoading)
  report('  memory gained by scrolling', Math.max(...heapSizes) - (heapSizes[0] ?? 0), 5, 'MB')
  await close()
}

await buildClient()
await withNotes(sampleNotes(noteCount), async (browser, service) => {
  await measureVisits(browser, service)
  await measureFirstPages(browser, service)
  await measureRest(browser, service)
  await measureScrolling(browser, service, 'in two columns', {})
  const byDay = { largeDeviceCardColumns: 1, singleColumnGrouping: 'day' }
  await measureScrolling(browser, service, 'on a timeline of 2,000 days', byDay)
})
