import { expect, test } from './fixtures.ts'

const kilobyte = 1024

declare global {
  interface Window {
    formShownAt?: number
  }
}

test('the sign-in screen can be used after 150 KB of code', async ({ page }) => {
  await page.addInitScript(() => {
    new MutationObserver((_, watcher) => {
      if (!document.querySelector('input[type=password]')) return
      window.formShownAt = performance.now()
      watcher.disconnect()
    }).observe(document, { childList: true, subtree: true })
  })
  await page.goto('/signin')
  await expect(page.getByLabel('Password', { exact: true })).toBeEditable()

  const bytes = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter((entry) => entry instanceof PerformanceResourceTiming)
      .filter((entry) => entry.name.endsWith('.js') && entry.startTime < (window.formShownAt ?? 0))
      .reduce((sum, entry) => sum + entry.encodedBodySize, 0),
  )
  expect(bytes).toBeGreaterThan(0)
  expect(bytes).toBeLessThan(150 * kilobyte)
})
