import { type CDPSession, expect, type Page, type Response } from '@playwright/test'

export const pageSize = 20
const largePage = 100

/** Opens the feed and scrolls until `count` notes have loaded. Later pages have twenty notes again. */
export async function loadNotes(page: Page, count: number) {
  let asked = 0
  // Twenty notes at a time would take five minutes.
  await page.route(/note\.list/, (route) => {
    const url = route.request().url()
    asked += largePage
    return route.continue({
      url: asked > count ? url : url.replace(`limit%22%3A${pageSize}`, `limit%22%3A${largePage}`),
    })
  })
  await page.goto('/')
  const list = page.locator('.feed-content')
  while (asked <= count) {
    await list.evaluate((element) => element.scrollIntoView({ block: 'end', behavior: 'instant' }))
    await page.waitForTimeout(50)
  }
}

/** Scrolls down until `count` more pages have loaded and rendered, or the list has ended. */
export async function scrollThroughPages(page: Page, count: number) {
  let answers = 0
  const counted = (response: Response) => {
    if (response.url().includes('note.list')) answers += 1
  }
  const turn = async () => {
    await page.mouse.wheel(0, 240)
    await page.waitForTimeout(30)
  }
  const end = page.locator('.feed-end', { hasText: /\d/ })
  page.on('response', counted)
  await page.mouse.move(640, 400)
  for (let turns = 1; answers < count && (turns % 10 > 0 || (await end.count()) === 0); turns++) await turn()
  page.off('response', counted)
  for (let turns = 0; turns < 8; turns++) await turn()
}

/** Waits until one drawing of each kind has rendered: a feed that draws none would pass the limits. */
export async function awaitDrawings(page: Page) {
  const kinds = [
    { source: 'The sum is', frame: '.katex', drawn: '.katex' },
    { source: 'flowchart', frame: '.diagram', drawn: '.diagram img' },
    { source: '# Garden', frame: '.mind-map', drawn: '.mind-map g' },
    { source: 'xAxis', frame: '.chart', drawn: '.chart canvas' },
  ]
  for (const { source, frame, drawn } of kinds) {
    const card = page.locator('[data-note-card-id]').filter({ hasText: source }).or(page.locator(frame))
    for (let turn = 0; turn < 30 && (await card.count()) === 0; turn++) {
      await page.mouse.wheel(0, -600)
      await page.waitForTimeout(300)
    }
    // The drawing takes the place of its source, which may happen in the middle of scrolling to it.
    await expect(async () => {
      await card.first().scrollIntoViewIfNeeded({ timeout: 1000 })
      await expect(page.locator(drawn).first()).toBeVisible({ timeout: 5000 })
    }).toPass({ timeout: 60_000 })
  }
  // Their animations run for some seconds.
  await page.waitForTimeout(4000)
}

/** Runs inside the page: counts the mounted cards, and the percentage of points between them that lack one. */
function countCards() {
  const list = document.querySelector('.feed-content')?.getBoundingClientRect()
  const { left = 0, width = 0 } = list ?? {}
  const isBlank = (x: number, y: number) => document.elementFromPoint(x, y)?.matches('.card-slots') ?? false
  const points = [0.25, 0.75].flatMap((share) =>
    Array.from({ length: 12 }, (_, row) => [left + width * share, 120 + row * 50] as const),
  )
  // A gap between two cards is not blank.
  const blank = points.filter(([x, y]) => [y - 20, y, y + 20].every((near) => isBlank(x, near)))
  return {
    cards: document.querySelectorAll('[data-note-card-id]').length,
    empty: (100 * blank.length) / points.length,
  }
}

/**
 * Scrolls with the wheel, mostly upwards. Returns the highest number of mounted cards and the blank percentage of the
 * list: one that rendered nothing would pass the limits.
 */
export async function scroll(page: Page, turns: number) {
  const counts: ReturnType<typeof countCards>[] = []
  await page.mouse.move(640, 400)
  for (let turn = 0; turn < turns; turn++) {
    const isBack = turn % 50 >= 40
    // A moving pointer triggers the hover styles of every card under it.
    if (isBack) await page.mouse.move(640 + (turn % 50), 400)
    await page.mouse.wheel(0, isBack ? 400 : -240)
    await page.waitForTimeout(30)
    if (turn % 10 === 0) counts.push(await page.evaluate(countCards))
  }
  return {
    cards: Math.max(...counts.map(({ cards }) => cards)),
    empty: counts.reduce((total, { empty }) => total + empty, 0) / counts.length,
  }
}

/** Megabytes of heap after a garbage collection. */
export async function heapSize(devtools: CDPSession): Promise<number> {
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  return usedSize / 1024 / 1024
}
