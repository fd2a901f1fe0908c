import type { CDPSession, Page } from '@playwright/test'

/** The end of the list shows how many notes there are once all of them have loaded. */
export async function loadAll(page: Page, count: number) {
  // Twenty notes at a time would take five minutes.
  await page.route(/note\.list/, (route) =>
    route.continue({ url: route.request().url().replace('limit%22%3A20', 'limit%22%3A100') }),
  )
  await page.goto('/')
  const list = page.locator('.feed-content')
  await list.waitFor()
  const end = page.getByText(new RegExp(`\\b${count}\\b`))
  while (!(await end.isVisible())) {
    await list.evaluate((element) => element.scrollIntoView({ block: 'end', behavior: 'instant' }))
    await page.waitForTimeout(50)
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
