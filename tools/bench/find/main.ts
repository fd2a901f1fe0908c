// Searches, filters and archives among 10,000 notes, and compares the times with their budgets.
import { chromium, type Page } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { openPage } from '../feed/openPage.ts'
import { sampleNotes } from '../feed/sampleNotes.ts'
import { seededService } from '../feed/seededService.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'

const noteCount = 10_000
const needles = [1, 2, 3, 4, 5]
const harvestNotes = 520

/** Milliseconds from an action until the page shows its result, measured inside the page. */
async function timeUntil(page: Page, event: string, isShown: () => boolean, act: () => Promise<void>) {
  await page.evaluate(
    ([event, isShown]) => {
      const check = new Function(`return (${isShown})()`)
      window.shownAfter = new Promise((resolve) => {
        let start = 0
        window.addEventListener(event, () => (start = performance.now()), { capture: true })
        const look = () =>
          start && check() ? resolve(performance.now() - start) : requestAnimationFrame(look)
        look()
      })
    },
    [event, String(isShown)] as const,
  )
  await act()
  return page.evaluate(() => window.shownAfter ?? 0)
}

declare global {
  interface Window {
    shownAfter?: Promise<number>
  }
}

async function measureSearch(page: Page) {
  const times: number[] = []
  // Only the last key leaves a single hit.
  for (const number of needles) {
    await page.keyboard.press('Control+k')
    await page.getByRole('combobox').fill('')
    const time = await timeUntil(
      page,
      'keydown',
      () => document.querySelectorAll('[role=dialog] [role=option]').length === 1,
      () => page.keyboard.type(`needle ${number}`),
    )
    times.push(time)
    await page.keyboard.press('Escape')
  }
  report('Hits after the last key', percentile(times, 50), 300)
}

async function measureFilter(page: Page) {
  const times: number[] = []
  for (let run = 0; run < 5; run++) {
    await page.getByRole('banner').getByRole('button', { name: 'Filter' }).click()
    await page.getByLabel('A to-do').check()
    const apply = page.getByRole('button', { name: 'Apply filter' })
    const time = await timeUntil(
      page,
      'click',
      () =>
        document.querySelectorAll('[data-note-card-id]').length > 0 &&
        [...document.querySelectorAll('[data-note-card-id]')].every((card) =>
          card.querySelector('[type=checkbox], [role=checkbox]'),
        ),
      () => apply.click(),
    )
    times.push(time)
    await page.getByRole('banner').getByRole('button', { name: 'Filter' }).click()
    await page.getByRole('button', { name: 'Reset' }).click()
    await page.keyboard.press('Escape')
    await page.waitForTimeout(500)
  }
  report('The filtered list after Apply', percentile(times, 50), 300)
}

async function measureArchiving(page: Page) {
  await page.getByRole('link', { name: 'harvest' }).first().click()
  await page.getByRole('article').filter({ hasText: '#harvest' }).first().waitFor()
  await page.getByRole('article').first().getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Select all' }).click()
  const bar = page.getByRole('region', { name: 'Select notes' })
  await bar.getByRole('status').getByText(String(harvestNotes), { exact: true }).waitFor()
  const time = await timeUntil(
    page,
    'click',
    () => !document.querySelector('.select-bar'),
    () => bar.getByRole('button', { name: 'Archive' }).click(),
  )
  report(`${harvestNotes} notes archived together`, time, 2000)
}

await buildClient()
const texts = sampleNotes(noteCount)
for (const number of needles) {
  texts[number * 1900 + 7] += ` A needle ${number} lies here.`
}
for (let index = 0; index < harvestNotes; index++) texts[index * 19] += '\n\n#harvest'
const service = await seededService(texts)
const browser = await chromium.launch(chromiumLaunch())
try {
  const { page } = await openPage(browser, service)
  await page.goto('/')
  await page.getByRole('article').first().waitFor()
  await page.waitForTimeout(3000)
  await measureSearch(page)
  await measureFilter(page)
  await measureArchiving(page)
} finally {
  await browser.close()
  service.close()
}
