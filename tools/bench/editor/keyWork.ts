import type { Page } from '@playwright/test'

const sentence =
  'The quick brown fox jumps over a lazy dog and then the small cat runs back home again while rain falls on the old town '

/** Types 110 keys and returns the main-thread time of each in milliseconds, deferred work up to the next key included. */
export async function keyWork(page: Page): Promise<number[]> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  const workOf = async (act: () => Promise<void>) => {
    const before = await workSoFar()
    await act()
    await page.waitForTimeout(70)
    return (await workSoFar()) - before
  }

  const idle: number[] = []
  for (let count = 0; count < 9; count++) {
    // The mascot stands still while people write, once it has ended its movement.
    await page.evaluate(() => window.dispatchEvent(new KeyboardEvent('keydown')))
    idle.push(await workOf(async () => {}))
  }
  // Not the median: a mascot that still moves would count as much as the keys, which then seem to take no time.
  const idleWork = Math.min(...idle)
  const times: number[] = []
  for (const [index, letter] of [...sentence.slice(0, 110)].entries()) {
    const key = index % 20 === 19 ? 'Backspace' : letter
    times.push(Math.max(0, (await workOf(() => page.keyboard.press(key))) - idleWork))
  }
  await devtools.detach()
  return times
}
