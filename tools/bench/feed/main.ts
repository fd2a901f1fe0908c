// Opens the feed of somebody who has 10,000 notes and scrolls through it, on a slow computer.
import { type Browser, chromium } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { percentile } from '../percentile.ts'
import { report, reportRuns } from '../report.ts'
import { visitHome, waitsForService } from './firstNote.ts'
import { awaitDrawings, heapSize, loadNotes, pageSize, scroll, scrollThroughPages } from './longFeed.ts'
import { openPage, type Service } from './openPage.ts'
import { notesWithDrawings, sampleNotes } from './sampleNotes.ts'
import { seededService } from './seededService.ts'
import { taskLengths } from './taskLengths.ts'

const noteCount = 10_000
const runs = 5
/** So many pages load in each run while somebody scrolls. */
const lastPages = 5

const longest = (lengths: number[]) => Math.max(...lengths)

async function measureVisits(browser: Browser, service: Service) {
  const first: number[] = []
  const again: number[] = []
  let code = 0
  let waits = 0
  for (let run = 0; run < runs; run++) {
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

/** No code is warm yet, and the list still keeps all its cards until it has a hundred. */
async function scrollFirstPages(browser: Browser, service: Service) {
  const visit = await openPage(browser, service)
  const { page, slowDown } = visit
  await visitHome(page)
  // The first locator brings the test runner's own script into the page, in one long task.
  await page.locator('.feed-content').waitFor()
  // A page's very first sight of a pointer takes 30 to 55 ms in the browser and React, before anything scrolls.
  await page.mouse.move(640, 400)
  // What the page loads after its first notes is no part of the scrolling.
  await page.waitForTimeout(4000)
  await slowDown()
  return { ...visit, tasks: await taskLengths(browser, page, () => scrollThroughPages(page, 7)) }
}

async function measureFirstPages(browser: Browser, service: Service) {
  const tasks: number[][] = []
  for (let run = 0; run < runs; run++) {
    const visit = await scrollFirstPages(browser, service)
    tasks.push(visit.tasks)
    await visit.close()
  }
  reportRuns('Longest task through the first pages', tasks.map(longest), 50)
}

async function measureDrawings(browser: Browser, service: Service) {
  const unloaded: number[][] = []
  const drawing: number[][] = []
  const loaded: number[][] = []
  const empty: number[] = []
  for (let run = 0; run < runs; run++) {
    const { page, tasks, close } = await scrollFirstPages(browser, service)
    unloaded.push(tasks)
    drawing.push(await taskLengths(browser, page, () => awaitDrawings(page)))
    loaded.push(await taskLengths(browser, page, async () => void empty.push((await scroll(page, 80)).empty)))
    await close()
  }
  console.log('Notes with formulas, diagrams, mind maps and charts')
  reportRuns('  longest task while rushing past them', unloaded.map(longest), 50)
  reportRuns('  the same once their code is there', loaded.map(longest), 50)
  reportRuns('  places on screen without their card', empty, 10, '%')
  // Their libraries start and draw in one piece.
  report('  longest task when they are drawn', percentile(drawing.map(longest), 50))
}

async function measureScrolling(browser: Browser, service: Service, name: string, settings: object) {
  const { page, devtools, slowDown, close } = await openPage(browser, service)
  for (const [key, value] of Object.entries(settings)) {
    await page.request.post('/trpc/config.set', { data: { json: { key, value } }, failOnStatusCode: true })
  }
  await loadNotes(page, noteCount - runs * lastPages * pageSize)
  // Nobody loads thousands of notes in seconds. The browser tidies up after them once the page has rested for some
  // seconds, in two rounds that end after 7 and 16 s; that is no part of the scrolling.
  await page.waitForTimeout(18_000)
  await slowDown()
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
  reportRuns('  places on screen without their card', empty, 10, '%')
  reportRuns('  longest task while scrolling', tasks.map(longest), 50)
  report('  99 % of the tasks', percentile(tasks.flat(), 99), 50)
  reportRuns('  longest task while further notes load', whileLoading.map(longest), 50)
  report('  memory gained by scrolling', Math.max(...heapSizes) - (heapSizes[0] ?? 0), 5, 'MB')
  await close()
}

async function withNotes(texts: string[], measure: (browser: Browser, service: Service) => Promise<void>) {
  const service = await seededService(texts)
  const browser = await chromium.launch(chromiumLaunch())
  try {
    await measure(browser, service)
  } finally {
    await browser.close()
    service.close()
  }
}

await buildClient()
await withNotes(sampleNotes(noteCount), async (browser, service) => {
  await measureVisits(browser, service)
  await measureFirstPages(browser, service)
  await measureScrolling(browser, service, 'in two columns', {})
  const byDay = { largeDeviceCardColumns: 1, singleColumnGrouping: 'day' }
  await measureScrolling(browser, service, 'on a timeline of 2,000 days', byDay)
})
await withNotes(notesWithDrawings(300), measureDrawings)
