// Opens the feed of somebody who has 10,000 notes and scrolls through it, on a slow computer.
import { chromium } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { percentile } from '../editor/percentile.ts'
import { report } from '../report.ts'
import { visitHome } from './firstNote.ts'
import { heapSize, loadAll, scroll } from './longFeed.ts'
import { openPage } from './openPage.ts'
import { sampleNotes } from './sampleNotes.ts'
import { seededService } from './seededService.ts'
import { taskLengths } from './taskLengths.ts'

const noteCount = 10_000
const visits = 5

await buildClient()
const service = await seededService(sampleNotes(noteCount))
const browser = await chromium.launch(chromiumLaunch())
try {
  const first: number[] = []
  const again: number[] = []
  let code = 0
  let waits = 0
  for (let visit = 0; visit < visits; visit++) {
    const { page, slowDown, close } = await openPage(browser, service)
    await slowDown()
    const firstVisit = await visitHome(page)
    first.push(firstVisit.shownAt)
    code = firstVisit.code
    // The device keeps the notes half a second after they have come.
    await page.waitForTimeout(2000)
    const nextVisit = await visitHome(page)
    again.push(nextVisit.shownAt)
    if (nextVisit.shownAt > nextVisit.answeredAt) waits += 1
    await close()
  }
  report('Code before the first note', code, 250, 'KB')
  report('First note of a first visit', percentile(first, 50))
  report('First note of a later visit', percentile(again, 50))
  report('  visits that waited for the service', waits, 0, '')

  const { page, devtools, slowDown } = await openPage(browser, service)
  await loadAll(page, noteCount)
  await slowDown()
  await scroll(page, 50)
  const before = await heapSize(devtools)
  let cards = 0
  const tasks = await taskLengths(browser, page, async () => {
    cards = await scroll(page, 300)
  })
  report('Cards on the page among 10,000 notes', cards, 80, '')
  report('Longest task while scrolling', Math.max(...tasks), 50)
  report('  99 % of the tasks', percentile(tasks, 99), 50)
  report('Memory gained by scrolling', (await heapSize(devtools)) - before, 5, 'MB')
} finally {
  await browser.close()
  service.close()
}
