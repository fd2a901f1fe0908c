import type { CDPSession, Page, Response } from '@playwright/test'

export const pageSize = 20
const largePage = 100

/** Opens the feed and goes to its end until so many notes have loaded. Further ones come twenty at a time again. */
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

/** Turns the wheel down the list until so many further pages have come and are drawn, or the list has ended. */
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

/** Rests until one drawing of each kind is there, further up if need be: to draw none would be quick too. */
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
    await card.first().scrollIntoViewIfNeeded()
    await page.locator(drawn).first().waitFor()
  }
  // They move into their places.
  await page.waitForTimeout(4000)
}

/** How many cards stand on the page, how many places are on screen, and how many of those have no card yet. */
function countCards() {
  const seen = [...document.querySelectorAll('[data-virtual-card-slot]')].filter((slot) => {
    const { top, bottom } = slot.getBoundingClientRect()
    return bottom > 0 && top < window.innerHeight
  })
  const empty = seen.filter(
    (slot) => !slot.querySelector('[data-virtual-card-mounted="true"] [data-note-card-id]'),
  )
  return {
    cards: document.querySelectorAll('[data-note-card-id]').length,
    seen: seen.length,
    empty: empty.length,
  }
}

/**
 * Turns the wheel over the list, mostly upwards and sometimes back. Answers the most cards that stood on the page, and
 * how many of a hundred places on screen were empty: a list that drew nothing would be quick too.
 */
export async function scroll(page: Page, turns: number) {
  const counts: ReturnType<typeof countCards>[] = []
  await page.mouse.move(640, 400)
  for (let turn = 0; turn < turns; turn++) {
    const isBack = turn % 50 >= 40
    // A pointer that moves is answered by every card under it.
    if (isBack) await page.mouse.move(640 + (turn % 50), 400)
    await page.mouse.wheel(0, isBack ? 400 : -240)
    await page.waitForTimeout(30)
    if (turn % 10 === 0) counts.push(await page.evaluate(countCards))
  }
  const sum = (key: 'seen' | 'empty') => counts.reduce((total, count) => total + count[key], 0)
  return {
    cards: Math.max(...counts.map(({ cards }) => cards)),
    empty: sum('seen') > 0 ? (100 * sum('empty')) / sum('seen') : 100,
  }
}

/** Megabytes that the page holds when nothing is left to throw away. */
export async function heapSize(devtools: CDPSession): Promise<number> {
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  return usedSize / 1024 / 1024
}
