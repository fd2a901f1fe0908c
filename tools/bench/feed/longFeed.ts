import type { CDPSession, Page } from '@playwright/test'

const largePage = 100

/** Opens the feed and goes to its end until so many notes have loaded. Further ones come twenty at a time again. */
export async function loadNotes(page: Page, count: number) {
  let asked = 0
  // Twenty notes at a time would take five minutes.
  await page.route(/note\.list/, (route) => {
    const url = route.request().url()
    asked += largePage
    return route.continue({
      url: asked > count ? url : url.replace('limit%22%3A20', `limit%22%3A${largePage}`),
    })
  })
  await page.goto('/')
  const list = page.locator('.feed-content')
  while (asked <= count) {
    await list.evaluate((element) => element.scrollIntoView({ block: 'end', behavior: 'instant' }))
    await page.waitForTimeout(50)
  }
}

/** Turns the wheel down the list while its last pages load. Its end shows how many notes there are. */
export async function scrollToEnd(page: Page, count: number) {
  const end = page.locator('.feed-end', { hasText: String(count) })
  await page.mouse.move(640, 400)
  for (let turn = 0; turn % 10 > 0 || (await end.count()) === 0; turn++) {
    await page.mouse.wheel(0, 240)
    await page.waitForTimeout(30)
  }
}

/** Turns the wheel over the list, mostly upwards and sometimes back. Answers the most cards that stood on the page. */
export async function scroll(page: Page, turns: number): Promise<number> {
  let most = 0
  await page.mouse.move(640, 400)
  for (let turn = 0; turn < turns; turn++) {
    await page.mouse.wheel(0, turn % 50 < 40 ? -240 : 400)
    await page.waitForTimeout(30)
    if (turn % 10 === 0) most = Math.max(most, await page.locator('[data-note-card-id]').count())
  }
  return most
}

/** Megabytes that the page holds when nothing is left to throw away. */
export async function heapSize(devtools: CDPSession): Promise<number> {
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  return usedSize / 1024 / 1024
}
