// Turns and pulls a deck of 100 notes with pictures, one of them very long.
import { chromium } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { openPage } from '../feed/openPage.ts'
import { sampleNotes } from '../feed/sampleNotes.ts'
import { seededService } from '../feed/seededService.ts'
import { taskLengths } from '../feed/taskLengths.ts'
import { report } from '../report.ts'
import { openWalk, turnDeck } from './walkDeck.ts'

const count = 100

/** Every fourth note has a picture, and one is 100 KB long. */
const notes = sampleNotes(count).map((text, index) => {
  if (index === 50) return sampleNotes(400).join('\n\n').slice(0, 100_000)
  return index % 4 ? text : `${text}\n\n![A bear](/default-avatars/bear.webp)`
})

await buildClient()
const service = await seededService(notes)
const browser = await chromium.launch(chromiumLaunch())
try {
  const { page } = await openPage(browser, service)
  await page.goto('/')
  await page.locator('.feed-content').waitFor()
  await page.waitForTimeout(3000)
  console.log(`A walk through ${count} notes`)
  report('  first card after the click', await openWalk(page), 300)
  // The first one chooses the time.
  await page.locator('.walk-menu-button').first().click()
  await page.getByRole('menuitemradio', { name: 'All time' }).click()
  await page.waitForTimeout(1000)
  const tasks = await taskLengths(browser, page, () => turnDeck(page, count))
  report('  longest task while turning', Math.max(...tasks), 50)
} finally {
  await browser.close()
  service.close()
}
