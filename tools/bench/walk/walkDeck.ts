import type { Page } from '@playwright/test'

const onTop = '[data-walk-card="current"] .walk-card'

/** Opens the walk, and returns the milliseconds from the click until the first card is there. */
export async function openWalk(page: Page): Promise<number> {
  await page.getByRole('button', { name: 'Look back' }).hover()
  // What pointing at the button loads.
  await page.waitForTimeout(1500)
  return page.evaluate(async (onTop) => {
    const start = performance.now()
    document.querySelector<HTMLElement>('[data-onboarding-target="random-walk"]')?.click()
    while (!document.querySelector(onTop)) await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, onTop)
}

/** Turns the whole deck by keyboard, and then by pulling its cards aside. */
export async function turnDeck(page: Page, count: number) {
  for (let turned = 0; turned < count; turned++) {
    await page.keyboard.press('ArrowRight')
    await page.waitForTimeout(120)
  }
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  for (let turned = 0; turned < count / 5; turned++) {
    await page.mouse.move(width / 2, height / 4)
    await page.mouse.down()
    await page.mouse.move(width / 2 - 160, height / 4, { steps: 12 })
    await page.mouse.up()
    await page.waitForTimeout(120)
  }
}
