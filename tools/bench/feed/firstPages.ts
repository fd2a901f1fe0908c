import { type Browser, chromium } from '@playwright/test'
import { chromiumLaunch } from '../../chromium.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'
import { visitHome } from './firstNote.ts'
import { scrollThroughPages } from './longFeed.ts'
import { openPage, type Service } from './openPage.ts'
import { seededService } from './seededService.ts'
import { taskLengths } from './taskLengths.ts'

/** How often each measurement is repeated. */
export const runs = 5

export const longest = (lengths: number[]) => Math.max(...lengths)

export function reportTasks(when: string, runs: number[][]) {
  report(`  99 % of tasks ${when}`, percentile(runs.flat(), 99), 50)
  console.log(`      longest of each run: ${runs.map((run) => Math.round(longest(run))).join(', ')}`)
}

/** The worst case for single tasks: nothing is compiled yet, and the list mounts all of its first hundred cards. */
export async function scrollFirstPages(browser: Browser, service: Service) {
  const visit = await openPage(browser, service)
  const { page } = visit
  await visitHome(page)
  // The first locator injects the test runner's script in one long task.
  await page.locator('.feed-content').waitFor()
  // The first pointer event of a page takes 30 to 55 ms in the browser and React.
  await page.mouse.move(640, 400)
  // Leave out what the page loads after its first notes.
  await page.waitForTimeout(4000)
  return { ...visit, tasks: await taskLengths(browser, page, () => scrollThroughPages(page, 7)) }
}

export async function withNotes(
  texts: string[],
  measure: (browser: Browser, service: Service) => Promise<void>,
) {
  const service = await seededService(texts)
  const browser = await chromium.launch(chromiumLaunch())
  try {
    await measure(browser, service)
  } finally {
    await browser.close()
    service.close()
  }
}
